/*
 * Shows the applications as cards with an icon tile, a description and the figures for the active
 * metric. The list and the filter come in as inputs, and clicks go back out as outputs that carry
 * the application, so this component changes no application itself. `renderInSteps` sits between
 * the list and the template, which loops over its result.
 */
import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import { renderInSteps } from '../../shared/list/render-in-steps';
import type { SsoApp } from '../sso-app';
import { IconTileComponent } from '../tile/icon-tile.component';
import type { SsoFilter } from './sso-filter';
import { StatusesInfoTemplatesComponent } from './statuses-info-templates.component';

/**
 * For a click, `$event.detail` is the click count. A double click arrives as 1 and then 2, so the
 * button emits `goToApp` once. Pressing Enter arrives as 0 and still opens the application.
 */
@Component({
  selector: 'app-sso-detail-list',
  imports: [IconTileComponent, IonIcon, StatusesInfoTemplatesComponent],
  template: `
    <ul class="apps cards">
      @for (app of renderedApps(); track app.Id) {
        <li>
          <div class="app">
            <div class="app-card">
              <app-icon-tile
                [ssoApp]="app"
                [isBordeless]="true"
                [isTitleless]="true"
                (closeApp)="closeApp.emit($event)"
                (goToApp)="goToApp.emit($event)"
                (goToEditApp)="goToEditApp.emit($event)"
              />
              <button class="body" (click)="$event.detail < 2 && goToApp.emit(app)">
                <span class="visually-hidden">Open {{ app.Name }}.</span>
                <span class="about">{{ app.Description }}</span>
                <ion-icon class="more" name="chevron-down-outline" aria-hidden="true" />
                <app-statuses-info-templates
                  viewOption="detail"
                  [application]="app"
                  [licenseType]="ssoFilter().activeLicense"
                  [unitType]="ssoFilter().activeUnit"
                />
              </button>
            </div>
            <span class="name">{{ app.Name }}</span>
          </div>
        </li>
      }
    </ul>
  `,
})
export class SsoDetailListComponent {
  readonly appList = input<readonly SsoApp[]>([]);
  /**
   * The getters of the filter read signals, so the figures follow a new metric even though the
   * object stays the same.
   */
  readonly ssoFilter = input.required<SsoFilter>();
  readonly closeApp = output<SsoApp>();
  readonly goToApp = output<SsoApp>();
  readonly goToEditApp = output<SsoApp>();

  protected readonly renderedApps = renderInSteps(this.appList, ({ Id }) => Id);

  constructor() {
    addIcons({ chevronDownOutline });
  }
}

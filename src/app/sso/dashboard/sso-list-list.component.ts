/*
 * Shows the applications as rows: an icon tile, then a button with the description and the figures
 * for the active metric. The events of the tile go to the parent unchanged, whereas a click on the
 * rest of the row passes through `open`, which chooses between opening and editing the
 * application.
 */
import { Component, input, output } from '@angular/core';
import { renderInSteps } from '../../shared/list/render-in-steps';
import type { SsoApp } from '../sso-app';
import { IconTileComponent } from '../tile/icon-tile.component';
import type { SsoFilter } from './sso-filter';
import { StatusesInfoTemplatesComponent } from './statuses-info-templates.component';

@Component({
  selector: 'app-sso-list-list',
  imports: [IconTileComponent, StatusesInfoTemplatesComponent],
  template: `
    <ul class="panel app-rows">
      @for (app of renderedApps(); track app.Id) {
        <li class="app-row">
          <app-icon-tile
            popOverDirection="right"
            [ssoApp]="app"
            [isBordeless]="true"
            (closeApp)="closeApp.emit($event)"
            (goToApp)="goToApp.emit($event)"
            (goToEditApp)="goToEditApp.emit($event)"
          />
          <button class="cells" (click)="open(app, $event)">
            <span class="visually-hidden">Open {{ app.Name }}.</span>
            <span class="about">{{ app.Description }}</span>
            <app-statuses-info-templates
              viewOption="list"
              [application]="app"
              [licenseType]="ssoFilter().activeLicense"
              [unitType]="ssoFilter().activeUnit"
            />
          </button>
        </li>
      }
    </ul>
  `,
})
export class SsoListListComponent {
  readonly appList = input<readonly SsoApp[]>([]);
  readonly ssoFilter = input.required<SsoFilter>();
  readonly closeApp = output<SsoApp>();
  readonly goToApp = output<SsoApp>();
  readonly goToEditApp = output<SsoApp>();

  protected readonly renderedApps = renderInSteps(this.appList, ({ Id }) => Id);

  /**
   * Sends the user to the edit page if the application has no credentials yet. `detail` is the
   * click count: the second click of a double click has 2 and is ignored, while a key press has 0
   * and counts.
   */
  protected open(app: SsoApp, { detail }: MouseEvent) {
    if (detail < 2) (app.CredentialsPopulated ? this.goToApp : this.goToEditApp).emit(app);
  }
}

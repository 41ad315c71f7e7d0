/*
 * Shows the applications as a plain grid of icon tiles and passes the events of the tiles on to
 * the parent. While loading, placeholder tiles follow the applications that are already there, and
 * the list is marked as busy for screen readers.
 */
import { Component, computed, input, output } from '@angular/core';
import { renderInSteps } from '../../shared/list/render-in-steps';
import { placeholders } from '../placeholders';
import type { SsoApp } from '../sso-app';
import { IconTileComponent } from '../tile/icon-tile.component';

@Component({
  selector: 'app-sso-icon-list',
  imports: [IconTileComponent],
  template: `
    <ul class="apps" [attr.aria-busy]="loadingMode()">
      @for (app of renderedApps(); track app.Id) {
        <li>
          <app-icon-tile
            [ssoApp]="app"
            [loadingMode]="loadingMode()"
            (closeApp)="closeApp.emit($event)"
            (goToApp)="goToApp.emit($event)"
            (goToEditApp)="goToEditApp.emit($event)"
          />
        </li>
      }
      @for (slot of placeholderTiles(); track $index) {
        <li><app-icon-tile [loadingMode]="true" /></li>
      }
    </ul>
  `,
})
export class SsoIconListComponent {
  readonly appList = input<readonly SsoApp[]>([]);
  readonly loadingMode = input(false);
  readonly closeApp = output<SsoApp>();
  readonly goToApp = output<SsoApp>();
  readonly goToEditApp = output<SsoApp>();

  protected readonly renderedApps = renderInSteps(this.appList, ({ Id }) => Id);
  /**
   * Becomes empty as soon as `loadingMode` is false, which removes the placeholders. They have no
   * `Id`, so the template tracks them by index.
   */
  protected readonly placeholderTiles = computed(() =>
    this.loadingMode() ? placeholders(3, 141) : [],
  );
}

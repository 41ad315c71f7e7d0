import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { MenuEntry } from '../../core/constants/menu-items';

/**
 * Header of a page, with the icon and title of its menu entry. Content that the page places inside
 * it appears at the end of the same line.
 */
@Component({
  selector: 'app-lc-header',
  imports: [IonIcon],
  template: `
    @if (menuEntry(); as entry) {
      <div class="page-head">
        <span class="tile"
          ><ion-icon [src]="'assets/images/svg/main-menu/' + entry.icon" aria-hidden="true"
        /></span>
        <h1>{{ entry.title }}</h1>
        <ng-content />
      </div>
    }
  `,
})
export class LcHeaderComponent {
  /** If undefined, the header is empty. Content placed inside it isn't displayed either. */
  readonly menuEntry = input.required<MenuEntry | undefined>();
}

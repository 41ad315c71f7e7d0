import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { MenuEntry } from '../../core/constants/menu-items';

/** The top of a page: icon and title of its menu entry. What stands inside it comes at the end of that line. */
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
  /** Without one, nothing is drawn, the title included. */
  readonly menuEntry = input.required<MenuEntry | undefined>();
}

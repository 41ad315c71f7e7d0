import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { MenuEntry } from '../../core/vocabulary/menu-items';

/** What a summary card leaves out. */
export interface SummaryOptions {
  ignoreRisk?: boolean;
  ignoreConnectors?: boolean;
  hideDetails?: boolean;
}

/** The top of the pages for passwords and the help desk. */
@Component({
  selector: 'app-pm-header',
  imports: [IonButton, IonIcon],
  template: `
    @if (menuEntry(); as entry) {
      <div class="page-head">
        <span class="tile"
          ><ion-icon [src]="'assets/images/svg/main-menu/' + entry.icon" aria-hidden="true"
        /></span>
        <h1>{{ entry.title }}</h1>
        @if (showFilter()) {
          <ion-button fill="outline" (click)="filterEvent.emit()"
            ><ion-icon
              slot="start"
              src="assets/images/svg/views-icons/filter.svg"
              aria-hidden="true"
            />Filter</ion-button
          >
        }
      </div>
    }
  `,
})
export class PmHeaderComponent {
  readonly menuEntry = input<MenuEntry>();
  readonly userDomain = input<string>();
  readonly userId = input<string>();
  readonly showFilter = input(false);
  readonly options = input<SummaryOptions>({});
  readonly filterEvent = output();
}

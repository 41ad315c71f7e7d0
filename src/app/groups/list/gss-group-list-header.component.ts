import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { GroupView } from './gss-group-list.component';

/** Buttons above the list of managed groups, which change the view and open the filter. */
@Component({
  selector: 'app-gss-group-list-header',
  imports: [IonIcon],
  template: `
    @for (view of views; track view) {
      <button [attr.aria-pressed]="topMenuState() === view" (click)="changeMenuState.emit(view)">
        <ion-icon
          [src]="'assets/images/svg/views-icons/' + view.toLowerCase() + '-view.svg'"
          aria-hidden="true"
        />{{ view }}
      </button>
    }
    <button
      [attr.aria-pressed]="isFilterEnable() || isDataFiltered()"
      (click)="enableDisableGroupFilter.emit()"
    >
      <ion-icon src="assets/images/svg/views-icons/filter.svg" aria-hidden="true" />Filter
    </button>
  `,
  styles: `
    :host.tabs {
      flex: 1;
      flex-direction: row;
      gap: 2px;
      justify-content: start;
      margin: 0;
      padding: 0;
    }
  `,
  host: { class: 'tabs' },
})
export class GssGroupListHeaderComponent {
  /** Selected view of the groups: "Icons", "Details" or "List". */
  readonly topMenuState = input.required<GroupView>();
  /** Whether a filter is active. The "Filter" button is then highlighted. */
  readonly isDataFiltered = input(false);
  readonly isFilterEnable = input(false);
  readonly changeMenuState = output<GroupView>();
  readonly enableDisableGroupFilter = output();

  /** Names of the buttons that switch the view. */
  protected readonly views = ['Icons', 'Details', 'List'] as const;
}

import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

/** What is chosen of the list, as `selection` has it. */
interface Choice {
  count: () => number;
  /** Given where more rows are yet to come than could be chosen so far. */
  total: () => number | undefined;
  all: () => void;
  none: () => void;
}

/**
 * The `titleBar` of a list from which many rows are chosen: how many there are, and all or none at once. Within it may
 * stand what the list is about.
 */
@Component({
  selector: 'app-selection-bar',
  host: { class: 'title-bar' },
  imports: [IonButton],
  template: `
    @let count = choice().count();
    @let total = choice().total();
    <!-- It keeps its room, so that no row moves down as it comes. -->
    <ion-button
      fill="clear"
      data-undoable
      [style.visibility]="hasRows() ? undefined : 'hidden'"
      (click)="count < 2 ? choice().all() : choice().none()"
    >
      {{ count < 2 ? 'Select All' : 'Unselect All' }}
    </ion-button>
    <hgroup aria-live="polite">
      <h1>{{ count }}{{ total ? ' of ' + total : '' }} Selected</h1>
      <ng-content />
    </hgroup>
  `,
})
export class SelectionBarComponent {
  readonly choice = input.required<Choice>();
  readonly hasRows = input.required<boolean>();
}

import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

/** The selected rows of a list, which `SelectionBarComponent` displays and changes. */
interface Choice {
  count: () => number;
  /**
   * Total number of rows, if all loaded rows are selected but more can be loaded. Otherwise
   * undefined.
   */
  total: () => number | undefined;
  all: () => void;
  none: () => void;
}

/**
 * Title bar of a list with selectable rows. Shows how many rows are selected, and has a button that
 * selects all or none. Pages can place a subtitle inside it.
 */
@Component({
  selector: 'app-selection-bar',
  host: { class: 'title-bar' },
  imports: [IonButton],
  template: `
    @let count = selection().count();
    @let total = selection().total();
    <!-- The hidden button still takes up its space, so that the rows don't move when it
         appears. -->
    <ion-button
      fill="clear"
      data-undoable
      [style.visibility]="hasRows() ? undefined : 'hidden'"
      (click)="count < 2 ? selection().all() : selection().none()"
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
  readonly selection = input.required<Choice>();
  readonly hasRows = input.required<boolean>();
}

/*
 * Lets the user narrow a list of workflows to one item type. The rows are derived from the
 * workflows passed in, with a count for each type, and a radio button stores the kind of its row.
 * Closing the dialog with "Done" hands that kind to the caller, while cancelling hands over
 * nothing.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import type { WorkflowParticipationItem } from '../../core/api/users/wp.service';
import { RoutableItemType, RoutableItemTypeNames } from '../../core/constants/request-types';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';

export type WorkflowKind = keyof typeof RoutableItemType | 'all';

/**
 * Dialog for filtering workflows by item type. Returns the selected type, or nothing if the user
 * cancels.
 */
@Component({
  selector: 'app-filter-view',
  imports: [DialogFrameComponent, IonContent],
  template: `
    <app-dialog-frame
      heading="Filter Search Results"
      action="Done"
      (cancelled)="dialog.dismiss()"
      (confirmed)="dialog.dismiss(chosen())"
    />
    <ion-content>
      <div class="form">
        <fieldset>
          <legend>Item type</legend>
          <div class="options">
            @for (row of rows(); track row.kind) {
              <label class="option full">
                <input type="radio" name="item-type" (change)="chosen.set(row.kind)" />
                {{ row.text }} <span class="chip">{{ row.count }}</span>
              </label>
            }
          </div>
        </fieldset>
      </div>
    </ion-content>
  `,
  styles: `
    .chip {
      margin-inline: auto var(--space-3);
    }
  `,
})
export class WorkflowFilterModal {
  /**
   * The handle of the open dialog. Its `dismiss` carries the result back to the code that asked.
   */
  protected readonly dialog = inject(IonModalToken);
  readonly workflows = input.required<WorkflowParticipationItem[]>();

  /**
   * No radio button starts ticked, so "Done" without a choice also gives `undefined`. The
   * participation page then keeps its current filter.
   */
  protected readonly chosen = signal<string | undefined>(undefined);
  /**
   * Types without workflows are dropped, but "All" stays even when its count is 0. With three
   * workflows, two of one type and one of another, the counts read 3, 2 and 1.
   */
  protected readonly rows = computed(() => [
    { kind: 'all', text: 'All', count: this.workflows().length },
    ...Object.entries(RoutableItemType)
      .map(([kind, type]) => ({
        kind,
        text: RoutableItemTypeNames[type],
        count: this.workflows().filter(({ itemType }) => itemType === type).length,
      }))
      .filter(({ count }) => count),
  ]);
}

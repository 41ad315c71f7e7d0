/*
 * Collects filter edits as a separate set of changes laid over the active filter. Both field
 * components show the merged filter and report partial changes, which `change` adds to the set.
 * "Done" closes the dialog with that set, while cancelling closes it without a value, so the
 * caller can tell the two apart.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { GrantorAgFilterMetadata } from '../../core/api/approver/grantor-ag-filter';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';
import { RowFilterComponent } from '../../shared/requests/lists/row-filter.component';
import { AssignmentFilterFieldsComponent } from '../assignment-filter-fields.component';

/**
 * Dialog for editing the filter of the legacy access reviews. Returns only the changed values. The
 * active filter stays the same until the page applies them.
 */
@Component({
  selector: 'app-ag-filter-modal',
  imports: [AssignmentFilterFieldsComponent, DialogFrameComponent, IonContent, RowFilterComponent],
  template: `
    <app-dialog-frame
      heading="Filter Search Results"
      action="Done"
      (cancelled)="dialog.dismiss()"
      (confirmed)="dialog.dismiss(changes())"
    />
    <ion-content>
      <app-assignment-filter-fields
        [allActions]="allActions()"
        [userCampaigns]="userCampaigns()"
        [filter]="filter()"
        (changed)="change($event)"
      />
      <app-row-filter [filter]="filter()" (changed)="change($event)" />
    </ion-content>
  `,
})
export class AgFilterModal {
  protected readonly dialog = inject(IonModalToken);
  /**
   * Read once when the dialog is created, so it stays a fixed base for the edits.
   */
  private readonly activeFilter = inject(ApproverService).grantorAgFilterMetadata();
  /**
   * Stays an empty object if the user edits nothing. That is still truthy, so "Done" without edits
   * makes the list page load again.
   */
  protected readonly changes = signal<Partial<GrantorAgFilterMetadata>>({});
  /**
   * The changes come last so that they win: an active `onlyFlagged: false` with the change
   * `onlyFlagged: true` shows true.
   */
  protected readonly filter = computed(() => ({ ...this.activeFilter, ...this.changes() }));

  readonly userCampaigns = input<string[]>([]);
  readonly allActions = input<string[]>([]);

  /**
   * A later change to the same key replaces the earlier one, and other keys are kept.
   */
  protected change(changes: Partial<GrantorAgFilterMetadata>) {
    this.changes.update((current) => ({ ...current, ...changes }));
  }
}

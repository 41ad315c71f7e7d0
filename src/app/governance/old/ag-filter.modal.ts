/*
 * Edits a draft of the assignment filter in a dialog. Each signal starts with the value from the
 * current filter, and the two child components change the signals through their bindings. "Done"
 * closes the dialog with all six values, while cancelling closes it without any, so the draft is
 * lost. The filter itself is never written here, which leaves applying the result to whoever
 * opened the dialog.
 */
import { Component, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { ApproverService } from '../../core/api/approver/approver.service';
import { toFirstMinuteIsoString, toLastMinuteIsoString } from '../../core/formats/dates';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';
import { RowFilterComponent } from '../../shared/requests/lists/row-filter.component';
import { AssignmentChoicesComponent } from '../assignment-choices.component';

/** Narrows the old access reviews. Closes with the changes to the filter, which is in use until then. */
@Component({
  selector: 'app-ag-filter-modal',
  imports: [AssignmentChoicesComponent, DialogFrameComponent, IonContent, RowFilterComponent],
  template: `
    <app-dialog-frame
      heading="Filter Search Results"
      action="Done"
      (cancelled)="dialog.dismiss()"
      (confirmed)="closeFilter()"
    />
    <ion-content>
      <app-assignment-choices
        [allActions]="allActions()"
        [userCampaigns]="userCampaigns()"
        [(agTypeFilter)]="agTypeFilter"
        [(agActionFilter)]="agActionFilter"
        [(filterCampaigns)]="filterCampaigns"
      />
      <app-row-filter
        [today]="midnight"
        [(onlyFlagged)]="onlyFlagged"
        [(from)]="fromFilterDate"
        [to]="toFilterDate()"
        (toChange)="chooseEnd($event)"
      />
    </ion-content>
  `,
})
export class AgFilterModal {
  protected readonly dialog = inject(IonModalToken);
  /**
   * Read once, when the dialog is created. Later changes to the filter don't reach the draft.
   */
  private readonly filter = inject(ApproverService).grantorAgFilterMetadata();

  readonly userCampaigns = input<string[]>([]);
  readonly allActions = input<string[]>([]);

  /**
   * Holds the function itself, not its result, so the row filter receives something it can call.
   */
  protected readonly midnight = toFirstMinuteIsoString;
  protected readonly agTypeFilter = signal(this.filter.agTypeFilter);
  protected readonly agActionFilter = signal(this.filter.agActionFilter);
  protected readonly filterCampaigns = signal(this.filter.filterCampaigns);
  protected readonly onlyFlagged = signal(this.filter.onlyFlagged);
  protected readonly fromFilterDate = signal(this.filter.fromFilterDate);
  protected readonly toFilterDate = signal(this.filter.toFilterDate);

  /** Campaigns end at some time of a day, and all of that day is meant. */
  protected chooseEnd(date: string) {
    // An empty date is stored as it is, which clears the limit instead of converting an invalid
    // date. A chosen day is moved to its last minute, so a campaign that ends that afternoon still
    // falls within the range.
    this.toFilterDate.set(date && toLastMinuteIsoString(new Date(date)));
  }

  protected closeFilter() {
    // A new value in the draft has to be added here too, or the choice is lost on closing.
    return this.dialog.dismiss({
      agTypeFilter: this.agTypeFilter(),
      agActionFilter: this.agActionFilter(),
      filterCampaigns: this.filterCampaigns(),
      onlyFlagged: this.onlyFlagged(),
      fromFilterDate: this.fromFilterDate(),
      toFilterDate: this.toFilterDate(),
    });
  }
}

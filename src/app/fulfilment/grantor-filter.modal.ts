/*
 * Edits a copy of the filter that `ApproverService` holds. Closing with "Done" either writes the
 * copy back or leaves the active filter alone and returns query parameters for the history. The
 * list page reads the result to decide whether to reload the queue or open the history.
 */
import { Component, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { ApproverService } from '../core/api/approver/approver.service';
import { copyOfFilter, type GrantorAgFilterMetadata } from '../core/api/approver/grantor-ag-filter';
import { AuthService } from '../core/session/auth.service';
import { DialogFrameComponent } from '../shared/forms/dialog-frame.component';
import {
  HistoryChoiceComponent,
  toHistoryQueryParams,
  type HistoryChoice,
} from '../shared/requests/lists/history-choice.component';
import { RowFilterComponent } from '../shared/requests/lists/row-filter.component';
import type { ItemCategory } from './categories';

/**
 * Edits the filter of the work queue, or selects a list of past requests to open instead. The
 * active filter changes only when the user presses "Done".
 */
@Component({
  selector: 'app-grantor-filter-modal',
  imports: [
    DialogFrameComponent,
    HistoryChoiceComponent,
    IonContent,
    IonItem,
    IonList,
    IonRadio,
    IonRadioGroup,
    IonToggle,
    RowFilterComponent,
  ],
  templateUrl: './grantor-filter.modal.html',
  // The minimum width aligns the category names, because the counts in front of them differ in
  // length.
  styles: `
    .chip {
      min-width: 2.75rem;
    }
  `,
})
export class GrantorFilterModal {
  protected readonly dialog = inject(IonModalToken);
  private readonly filter = inject(ApproverService).grantorAgFilterMetadata;
  private readonly user = inject(AuthService).getDecodedUserData();

  readonly categoryArray = input<ItemCategory[]>([]);
  /**
   * Copied once, when the dialog is created, so later changes to the active filter don't arrive
   * here. `filter` must be declared above, because fields are initialized in order.
   */
  protected readonly tmpFilterMetadata = signal(copyOfFilter(this.filter()));
  protected readonly isRequestHistory = signal(false);
  protected readonly history = signal<HistoryChoice>({
    statusType: 'inProcess',
    userType: 'submitter',
  });
  protected readonly loggedUser = {
    domain: this.user?.UserPrimaryDomain ?? '',
    userId: this.user?.UserId ?? '',
  };

  /**
   * Builds on the current copy, so successive changes add up.
   */
  protected change(changes: Partial<GrantorAgFilterMetadata>) {
    this.tmpFilterMetadata.update((filter) => copyOfFilter(filter, changes));
  }

  protected closeFilter() {
    // Returns before the filter is set, so filter changes made in the same dialog are dropped if
    // the user chose the history.
    if (this.isRequestHistory()) {
      return this.dialog.dismiss(toHistoryQueryParams(this.history(), this.loggedUser));
    }
    // Must happen before the dialog closes. The result doesn't contain the filter, and the list
    // page then calls `queue.load()` without passing any changes.
    this.filter.set(this.tmpFilterMetadata());
    // An object is returned even without a history choice, because the list page treats a missing
    // result as cancelled and doesn't reload.
    return this.dialog.dismiss({ isRequestHistory: false });
  }
}

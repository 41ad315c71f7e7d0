/*
 * Asks for a type of request history and a user, and closes with the matching query parameters.
 * The opener passes in the current `statusType` and the signed-in user. The choice component edits
 * `choice` through a two-way binding, and only "Done" converts it into a result. Cancelling
 * dismisses the dialog without one.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import type { PersonId } from '../../core/people/user.service';
import { DialogFrameComponent } from '../../shared/forms/dialog-frame.component';
import {
  HistoryChoiceComponent,
  toHistoryQueryParams,
  type HistoryChoice,
  type StatusType,
} from '../../shared/requests/lists/history-choice.component';

/**
 * Lets the user select which of the three lists of past requests to show, and for which user. The
 * signed-in user is always preselected.
 */
@Component({
  selector: 'app-request-status-filter-modal',
  imports: [DialogFrameComponent, HistoryChoiceComponent, IonContent],
  template: `
    <app-dialog-frame
      heading="Filter Search Results"
      action="Done"
      (cancelled)="dialog.dismiss()"
      (confirmed)="dialog.dismiss(toHistoryQueryParams(choice(), me()))"
    />
    <ion-content><app-history-choice [(choice)]="choice" [me]="me()" /></ion-content>
  `,
})
export class RequestStatusFilterModal {
  protected readonly dialog = inject(IonModalToken);

  readonly statusType = input.required<StatusType>();
  readonly me = input.required<PersonId>();

  /**
   * Templates can only access members of the class, so the imported function is made available
   * here.
   */
  protected readonly toHistoryQueryParams = toHistoryQueryParams;
  /**
   * Writable, so that the two-way binding can change it, but it returns to these defaults if
   * `statusType` changes. The previously selected user isn't restored, only the type.
   */
  protected readonly choice = linkedSignal<HistoryChoice>(() => ({
    statusType: this.statusType(),
    userType: 'submitter',
  }));
}

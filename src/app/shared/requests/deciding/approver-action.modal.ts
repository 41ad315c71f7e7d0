import { Component, computed, input } from '@angular/core';
import { IonToggle } from '@ionic/angular/ion-toggle';
import type { DecisionBody } from '../../../core/api/approver/request-decisions';
import type { ApproverRequest } from '../../../core/api/approver/request-record';
import { RequestType } from '../../../core/constants/request-types';
import type { ActionLabel } from './action-labels';
import { DecisionDialogComponent, type DecisionInput } from './decision-dialog.component';
import { emptyForm } from './decision-forms';

/**
 * Dialog for the comment, files and other details of a decision in the inbox. The dialog returns
 * the input to its opener, which sends the decision.
 */
@Component({
  selector: 'app-approver-action-modal',
  imports: [DecisionDialogComponent, IonToggle],
  template: `
    <app-decision-dialog
      [action]="action()"
      [newGroupRequest]="newGroupRequest()"
      [groupName]="groupName() ?? ''"
      [form]="form()"
      [answer]="decision"
    >
      <ion-toggle
        justify="space-between"
        [checked]="form().isSensitive()"
        (ionChange)="form().isSensitive.set($event.detail.checked)"
        >Is sensitive?</ion-toggle
      >
    </app-decision-dialog>
  `,
})
export class ApproverActionModal {
  readonly action = input.required<ActionLabel>();
  /** Request to decide on. Undefined for a decision on several requests. */
  readonly request = input<Pick<ApproverRequest, 'id' | 'type'>>();
  /** Requested name of the group, if the request creates one. */
  readonly groupName = input<string>();
  readonly isMultiple = input(false);
  readonly form = input(emptyForm());

  protected readonly newGroupRequest = computed(() => {
    const request = this.isMultiple() ? undefined : this.request();
    return request?.type === RequestType.ADD_GROUP ? request.id : undefined;
  });

  protected readonly decision = (given: DecisionInput): DecisionBody => ({
    requestId: 0,
    decision: this.action(),
    comment: given.comment,
    adminMode: false,
    effectiveDate: '',
    reAssignToUserAndDomain: given.user?.domainUserId ?? '',
    GroupName: given.groupName,
    isSensitive: this.form().isSensitive(),
    evidences: given.evidences,
  });
}

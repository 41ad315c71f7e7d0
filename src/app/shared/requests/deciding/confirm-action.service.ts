import { inject, Service } from '@angular/core';
import type { GrantorOptions } from '../../../core/api/approver/request-details';
import type { FulfilmentRequest } from '../../../core/api/approver/request-record';
import { preload } from '../../../core/events/preload';
import type { ConfirmActionResult } from './confirm-action.modal';
import { DecisionForms } from './decision-forms';
import { itemSubject, subjectOfMany, type DecisionSubject } from './decision-subject';

const load = () => import('./confirm-action.modal').then((m) => m.ConfirmActionModal);

interface WorkItemParts {
  /**
   * Returns which data the user must enter for the work item, or undefined while this is loading.
   */
  grantorRecipientOptions?: () => GrantorOptions | undefined;
  /** Returns the stored notes of the work item, or undefined while they are loading. */
  notes?: () => string | undefined;
  extraDetails?: DecisionSubject['extraDetails'];
}

/**
 * Opens the dialog for decisions on assignments and work items. `ask` and `askForMany` return
 * undefined if the user cancels.
 */
@Service()
export class ConfirmActionService {
  private readonly forms = inject(DecisionForms);

  constructor() {
    preload(load);
  }

  /**
   * Asks for the details of a decision on one item. Returns the item with the user's input, in the
   * format that the decision calls of `ApproverService` expect.
   */
  ask(action: string, request: FulfilmentRequest, { extraDetails, ...parts }: WorkItemParts = {}) {
    const subject = { ...itemSubject(request), extraDetails };
    return this.open<FulfilmentRequest>(action, subject, { request, ...parts });
  }

  askForMany(action: string, requests: readonly FulfilmentRequest[]) {
    const subject = subjectOfMany(requests.map(itemSubject));
    return this.open<ConfirmActionResult>(action, subject, { isMultiple: true });
  }

  /**
   * Deletes the stored input for an item. Call this method after the server has accepted the
   * decision.
   */
  forget(request: FulfilmentRequest) {
    this.forms.forget(itemSubject(request));
  }

  private open<Answer>(action: string, subject: DecisionSubject, inputs: object) {
    return this.forms.ask<Answer>(`${action} Action`, subject, load, { action, ...inputs });
  }
}

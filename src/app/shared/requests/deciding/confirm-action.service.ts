import { inject, Service } from '@angular/core';
import type { GrantorOptions } from '../../../core/api/approver/request-details';
import type { FulfilmentRequest } from '../../../core/api/approver/request-record';
import { preload } from '../../../core/events/preload';
import type { ConfirmActionResult } from './confirm-action.modal';
import { DecisionForms } from './decision-forms';
import { itemSubject, subjectOfMany, type DecisionSubject } from './decision-subject';

const load = () => import('./confirm-action.modal').then((m) => m.ConfirmActionModal);

interface WorkItemParts {
  /** Signals, since they may still be on their way. */
  grantorRecipientOptions?: () => GrantorOptions | undefined;
  /** As stored for the item. */
  notes?: () => string | undefined;
  extraDetails?: DecisionSubject['extraDetails'];
}

/** Asks what goes with a decision on assignments and work items. Undefined when the person cancels. */
@Service()
export class ConfirmActionService {
  private readonly forms = inject(DecisionForms);

  constructor() {
    preload(load);
  }

  /** Gives the record with what was entered, as the decision calls of `ApproverService` take it. */
  ask(action: string, request: FulfilmentRequest, { extraDetails, ...parts }: WorkItemParts = {}) {
    const subject = { ...itemSubject(request), extraDetails };
    return this.open<FulfilmentRequest>(action, subject, { request, ...parts });
  }

  askForMany(action: string, requests: readonly FulfilmentRequest[]) {
    const subject = subjectOfMany(requests.map(itemSubject));
    return this.open<ConfirmActionResult>(action, subject, { isMultiple: true });
  }

  /** For a decision that has gone through on a row: what was entered for it isn't offered again. */
  forget(request: FulfilmentRequest) {
    this.forms.forget(itemSubject(request));
  }

  private open<Answer>(action: string, subject: DecisionSubject, inputs: object) {
    return this.forms.ask<Answer>(`${action} Action`, subject, load, { action, ...inputs });
  }
}

import { inject, Service } from '@angular/core';
import type { GrantorOptions } from '../../core/api/approver/request-details';
import type { FulfilmentRequest } from '../../core/api/approver/request-record';
import { preload } from '../../core/events/preload';
import { DialogService } from '../../core/feedback/dialog.service';
import type { ConfirmActionResult } from './confirm-action.modal';

const load = () => import('./confirm-action.modal').then((m) => m.ConfirmActionModal);

interface WorkItemParts {
  /** Signals, since they may still be on their way. */
  grantorRecipientOptions?: () => GrantorOptions | undefined;
  /** As stored for the item. */
  notes?: () => string;
}

/** Asks what goes with a decision on assignments and work items. Undefined when the person cancels. */
@Service()
export class ConfirmActionService {
  private readonly dialogs = inject(DialogService);

  constructor() {
    preload(load);
  }

  /** Gives the record with what was entered, as the decision calls of `ApproverService` take it. */
  ask(action: string, request: FulfilmentRequest, parts: WorkItemParts = {}) {
    return this.open<FulfilmentRequest>(action, { request, ...parts });
  }

  askForMany(action: string) {
    return this.open<ConfirmActionResult>(action, { isMultiple: true });
  }

  private open<Answer>(action: string, inputs: object) {
    return this.dialogs.ask<Answer>(
      `${action} Action`,
      load,
      { action, ...inputs },
      { cssClass: 'fit keeps-input' },
    );
  }
}

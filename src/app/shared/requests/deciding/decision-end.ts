import { inject } from '@angular/core';
import { RecordChanges } from '../../../core/events/record-changes';
import type { ActionContext } from '../../../core/events/action-context';
import { UtilityService } from '../../../core/feedback/utility.service';
import { AuthService } from '../../../core/session/auth.service';
import { AppMessages } from '../../../core/constants/app-messages';

/**
 * Gives a function that says why a decision was refused, and resolves once that was read. Somebody else may have taken
 * it: whatever shows the record loads anew. Call this while being constructed.
 */
export function createDecisionRefusedDialog() {
  const changes = inject(RecordChanges);
  const utility = inject(UtilityService);
  return (message: string, context: ActionContext) => {
    changes.outcomeUnknown.next();
    return utility.ask({ type: 'warning', message, context });
  };
}

/**
 * Gives a function that says that a decision was taken, and then leaves the page, unless the person has. Call this
 * while the page is being constructed.
 */
export function createDecisionTakenDialog(backPage: () => unknown) {
  const auth = inject(AuthService);
  const utility = inject(UtilityService);
  return async (context: ActionContext) => {
    const message = AppMessages.SUCCESS_REQUEST_DECISION;
    await utility.ask({ type: 'success', header: 'Congratulations!', message, context });
    // However the dialog was closed, there is nothing left to decide here.
    if (context.isStillOnPage() && auth.loggedIn()) backPage();
  };
}

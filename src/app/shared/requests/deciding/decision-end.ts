import { inject } from '@angular/core';
import { RecordChanges } from '../../../core/events/record-changes';
import type { ActionContext } from '../../../core/events/action-context';
import { UtilityService } from '../../../core/feedback/utility.service';
import { AuthService } from '../../../core/session/auth.service';
import { AppMessages } from '../../../core/constants/app-messages';

/**
 * Returns a function that shows why a decision was refused, and resolves when the user closes the
 * message. Another user may have decided on the record, so all pages that show the record are
 * reloaded. Call this function while the component or service is being constructed.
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
 * Returns a function that shows that a decision was accepted, and then leaves the page. If the user
 * has already left the page, nothing else happens. Call this function while the page is being
 * constructed.
 */
export function createDecisionAcceptedDialog(backPage: () => unknown) {
  const auth = inject(AuthService);
  const utility = inject(UtilityService);
  return async (context: ActionContext) => {
    const message = AppMessages.SUCCESS_REQUEST_DECISION;
    await utility.ask({ type: 'success', header: 'Congratulations!', message, context });
    // Leave the page no matter how the user closed the message, because nothing is left to decide.
    if (context.isStillOnPage() && auth.loggedIn()) backPage();
  };
}

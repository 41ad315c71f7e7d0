import { inject } from '@angular/core';
import { RecordChanges } from '../../../core/events/record-changes';
import type { ActionContext } from '../../../core/events/action-context';
import { UtilityService, type Question } from '../../../core/feedback/utility.service';
import { AuthService } from '../../../core/session/auth.service';
import { AppMessages } from '../../../core/constants/app-messages';
import { actionLabels, pastTense } from './action-labels';
import type { DecisionSubject } from './decision-subject';

/**
 * Returns a function that shows why the server refused a decision. Another user may have decided on
 * the same record, so the function also reloads the lists and pages that show it. Call
 * `createDecisionRefusedDialog` while the component or service is being constructed.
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
 * Returns the dialog for a decision that the server accepted. `label` is the label of the decision.
 * The dialog begins with the decision, because its last sentence alone sounds as if every request
 * had been granted. It also names the record, so it needs no `context`.
 */
export function acceptedAlert(label: string, { title, lines }: DecisionSubject): Question<'OK'> {
  return {
    type: 'success',
    header: pastTense(label),
    message: [title, ...lines, AppMessages.SUCCESS_REQUEST_DECISION].filter(Boolean).join('\n'),
    hasConfetti: label === actionLabels.approve,
  };
}

/**
 * Returns a function that shows that the server accepted a decision. `alert` is the result of
 * `acceptedAlert`. The function then calls `backPage`, unless the user has already left the page.
 * Call `createDecisionAcceptedDialog` while the page is being constructed.
 */
export function createDecisionAcceptedDialog(backPage: () => unknown) {
  const auth = inject(AuthService);
  const utility = inject(UtilityService);
  return async (alert: Question<'OK'>, context: ActionContext) => {
    await utility.ask(alert);
    // Leave the page no matter how the user closed the message, because the record has been
    // decided.
    if (context.isStillOnPage() && auth.loggedIn()) backPage();
  };
}

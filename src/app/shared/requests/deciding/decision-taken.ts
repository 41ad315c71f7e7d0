import { inject } from '@angular/core';
import type { Work } from '../../../core/events/work';
import { UtilityService } from '../../../core/feedback/utility.service';
import { AuthService } from '../../../core/session/auth.service';
import { AppMessages } from '../../../core/vocabulary/app-messages';

/**
 * Gives a function that says that a decision was taken, and then leaves the page, unless the person has. Call this
 * while the page is being constructed.
 */
export function decisionTaken(backPage: () => unknown) {
  const auth = inject(AuthService);
  const utility = inject(UtilityService);
  return async (work: Work) => {
    const message = AppMessages.SUCCESS_REQUEST_DECISION;
    await utility.ask({ type: 'success', header: 'Congratulations!', message, work });
    // However the dialog was closed, there is nothing left to decide here.
    if (work.isHere() && auth.loggedIn()) backPage();
  };
}

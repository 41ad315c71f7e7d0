import { inject } from '@angular/core';
import { onScreenChange } from '../../../core/events/on-screen';
import { UtilityService } from '../../../core/feedback/utility.service';
import { AuthService } from '../../../core/session/auth.service';
import { AppMessages } from '../../../core/vocabulary/app-messages';

/**
 * Gives a function that says that a decision was taken, and then leaves the page. Call this while the page is being
 * constructed.
 */
export function decisionTaken(backPage: () => unknown) {
  const auth = inject(AuthService);
  const utility = inject(UtilityService);
  let isHere = false;
  onScreenChange((isOnScreen) => (isHere = isOnScreen));
  return async () => {
    const message = AppMessages.SUCCESS_REQUEST_DECISION;
    await utility.ask({ type: 'success', header: 'Congratulations!', message });
    // However the dialog was closed, there is nothing left to decide here.
    if (isHere && auth.loggedIn()) backPage();
  };
}

import { HttpErrorResponse } from '@angular/common/http';
import { failureText, isSessionOver } from '../http/outcome';
import { AppMessages } from '../vocabulary/app-messages';
import type { UtilityService } from './utility.service';

const onScreen = new Set<string>();

/**
 * Tells about a call that failed: that the person has no right to it, or else `text`, or else in general.
 * Silent where they have been told already: when calls fail together, without a network, and at the
 * session's end.
 */
export function tellFailure(utility: UtilityService, error: unknown, text = '') {
  const status = error instanceof HttpErrorResponse ? error.status : undefined;
  const message = (status !== 403 && text) || failureText(error);
  if (isSessionOver(error) || !utility.internetConnected() || onScreen.has(message)) return;
  onScreen.add(message);
  void utility.displayErrorAlert(message, () => onScreen.delete(message));
}

/** Tells that a page or dialog didn't open: its code comes over the network too. */
export function tellNotOpened(utility: UtilityService) {
  void (utility.internetConnected()
    ? utility.displayErrorAlert(AppMessages.SOMETHING_WENT_WRONG)
    : utility.displayNoConnectionAlert());
}

import { HttpErrorResponse } from '@angular/common/http';
import { failureText, isSessionOver, Refusal } from '../http/outcome';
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
  const isOffline = !utility.internetConnected() && !(error instanceof Refusal);
  if (isSessionOver(error) || isOffline || onScreen.has(message)) return;
  onScreen.add(message);
  const release = () => onScreen.delete(message);
  utility.displayErrorAlert(message, release, true).catch((failure: unknown) => {
    release();
    console.error(failure);
  });
}

/** The same as a warning. Its number tells support which of a page's calls it was. */
export function warnOfCall(utility: UtilityService, error: unknown, call: number, text = '') {
  if (isSessionOver(error) || !utility.internetConnected()) return;
  const isForbidden = error instanceof HttpErrorResponse && error.status === 403;
  const words = (!isForbidden && text) || failureText(error);
  void utility.displayGenericAlert({ type: 'warning', message: `${words}(${call})` });
}

/**
 * Tells that a page or dialog didn't open: its code comes over the network too. Some browsers remember code
 * that they failed to fetch and don't try again: after a loss of the network only a new start brings it. A page
 * is left anyway and opens by that start; under a dialog there may be something typed, so the person decides.
 */
export function tellNotOpened(utility: UtilityService, pageUrl?: string) {
  if (!utility.internetConnected()) void utility.displayNoConnectionAlert();
  else if (!utility.wasOffline) void utility.displayErrorAlert(AppMessages.SOMETHING_WENT_WRONG);
  else if (pageUrl) location.assign(new URL(`.${pageUrl}`, document.baseURI));
  else void offerReload(utility);
}

async function offerReload(utility: UtilityService) {
  const answer = await utility.ask({
    type: 'warning',
    message: 'The connection was lost for a while. Reload the page to open this.',
    buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'Reload' }],
  });
  if (answer === 'Reload') location.reload();
}

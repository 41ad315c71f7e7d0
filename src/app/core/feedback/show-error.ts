import type { ActionContext } from '../events/action-context';
import { failureText, isSessionOver, Refusal } from '../http/outcome';
import { isCodeMissing, isOutdated } from '../http/missing-code';
import { AppMessages } from '../constants/app-messages';
import type { UtilityService } from './utility.service';

const LOST_FOR_A_WHILE = 'The connection was lost for a while. Reload the page to open this.';

const onScreen = new Set<string>();

/**
 * Tells about a call that failed: that the person has no right to it, or else `text`, or else in general.
 * Silent where they have been told already: when calls fail together, without a network, and at the
 * session's end. Whoever has left the page of its `work` reads what that was about.
 */
export function showError(
  utility: UtilityService,
  error: unknown,
  text = '',
  context?: ActionContext,
) {
  if (isCodeMissing(error)) return showNotLoaded(utility, error);
  const message = failureText(error, text);
  if (isSessionOver(error) || showsOfflineDialog(utility, error)) return;
  const words = [context?.subject, message].join('\n');
  if (onScreen.has(words)) return;
  onScreen.add(words);
  const release = () => onScreen.delete(words);
  utility.displayErrorAlert(message, release, true, context).catch((failure: unknown) => {
    release();
    console.error(failure);
  });
}

/** Without a network one dialog tells of all calls that failed for that. */
export function showsOfflineDialog(utility: UtilityService, error: unknown) {
  return !utility.internetConnected() && !(error instanceof Refusal);
}

/** The same as a warning. Its number tells support which of a page's calls it was. */
export function showCallWarning(
  utility: UtilityService,
  error: unknown,
  call: number,
  text = '',
  context?: ActionContext,
) {
  if (isSessionOver(error) || showsOfflineDialog(utility, error)) return;
  const message = `${failureText(error, text)}(${call})`;
  void utility.displayGenericAlert({ type: 'warning', message, context });
}

/**
 * Tells that a page or dialog didn't open: its code comes over the network too. Some browsers remember code
 * that they failed to fetch and don't try again: after a loss of the network only a new start brings it. A page
 * is left anyway and opens by that start; under a dialog there may be something typed, so the person decides.
 * So they do where the code is missing for another reason, such as a newer version in its place.
 */
export function showNotLoaded(utility: UtilityService, error: unknown, pageUrl?: string) {
  const start = () =>
    pageUrl ? location.assign(new URL(`.${pageUrl}`, document.baseURI)) : location.reload();
  if (!utility.internetConnected()) void utility.displayNoConnectionAlert();
  else if (utility.wasOffline && pageUrl) start();
  else if (utility.wasOffline) void offerReload(utility, LOST_FOR_A_WHILE, start);
  else if (isCodeMissing(error)) void tellCodeMissing(utility, start);
  else void utility.displayErrorAlert(AppMessages.SOMETHING_WENT_WRONG);
}

async function tellCodeMissing(utility: UtilityService, start: () => void) {
  const { NEWER_VERSION, NOT_LOADED } = AppMessages;
  await offerReload(utility, (await isOutdated()) ? NEWER_VERSION : NOT_LOADED, start);
}

async function offerReload(utility: UtilityService, message: string, start: () => void) {
  if (onScreen.has(message)) return;
  onScreen.add(message);
  const answer = await utility
    .ask({
      type: 'warning',
      message,
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'Reload' }],
    })
    .finally(() => onScreen.delete(message));
  if (answer === 'Reload') start();
}

import type { ActionContext } from '../events/action-context';
import { failureText, isSessionOver, Refusal } from '../http/outcome';
import { isCodeMissing, isOutdated } from '../http/missing-code';
import { AppMessages } from '../constants/app-messages';
import type { UtilityService } from './utility.service';

const CONNECTION_WAS_LOST = 'Your connection was interrupted. Reload the page to continue.';

const displayedMessages = new Set<string>();

/**
 * Shows an error dialog for a failed request. If the user has no permission, the dialog says so.
 * Otherwise, it shows `text`, or a general message if there is no `text`.
 *
 * Shows nothing if the user already sees the same message, or the dialog about a missing network or
 * an expired session.
 *
 * If the user has left the page of the action, the heading shows the subject of `context`.
 */
export function showError(
  utility: UtilityService,
  error: unknown,
  text = '',
  context?: ActionContext,
) {
  if (isCodeMissing(error)) return showCodeLoadError(utility, error);
  const message = failureText(error, text);
  if (isSessionOver(error) || showsOfflineDialog(utility, error)) return;
  const textWithSubject = [context?.subject, message].join('\n');
  if (displayedMessages.has(textWithSubject)) return;
  displayedMessages.add(textWithSubject);
  const allowAgain = () => displayedMessages.delete(textWithSubject);
  utility.displayErrorAlert(message, allowAgain, true, context).catch((failure: unknown) => {
    allowAgain();
    console.error(failure);
  });
}

/**
 * Returns whether the dialog about a missing network is shown instead of this error. That dialog
 * appears only once for all failed requests.
 */
export function showsOfflineDialog(utility: UtilityService, error: unknown) {
  return !utility.internetConnected() && !(error instanceof Refusal);
}

/**
 * Shows the error as a warning. `call` is a number that identifies the request among those of its
 * page. The message contains this number, so that support knows which request has failed.
 */
export function showNumberedWarning(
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
 * Reports that a page or dialog didn't open because its code couldn't be loaded.
 *
 * Some browsers remember code that they failed to fetch, and don't try again. After a loss of the
 * network, the application must therefore be reloaded. For a page, this happens automatically. For
 * a dialog, the user decides, because the page below may contain unsaved input. The user also
 * decides if the code is missing for another reason, such as a new version.
 */
export function showCodeLoadError(utility: UtilityService, error: unknown, pageUrl?: string) {
  const reload = () =>
    pageUrl ? location.assign(new URL(`.${pageUrl}`, document.baseURI)) : location.reload();
  if (!utility.internetConnected()) void utility.displayNoConnectionAlert();
  else if (utility.wasOffline && pageUrl) reload();
  else if (utility.wasOffline) void offerReload(utility, CONNECTION_WAS_LOST, reload);
  else if (isCodeMissing(error)) void offerReloadForMissingCode(utility, reload);
  else void utility.displayErrorAlert(AppMessages.SOMETHING_WENT_WRONG);
}

async function offerReloadForMissingCode(utility: UtilityService, reload: () => void) {
  const { NEWER_VERSION, NOT_LOADED } = AppMessages;
  await offerReload(utility, (await isOutdated()) ? NEWER_VERSION : NOT_LOADED, reload);
}

async function offerReload(utility: UtilityService, message: string, reload: () => void) {
  if (displayedMessages.has(message)) return;
  displayedMessages.add(message);
  const answer = await utility
    .ask({
      type: 'warning',
      message,
      buttons: [{ text: 'Cancel', role: 'cancel' }, { text: 'Reload' }],
    })
    .finally(() => displayedMessages.delete(message));
  if (answer === 'Reload') reload();
}

import { computed, inject, signal } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { onBackButton, onPageLeave, onScreen, onScreenChange } from '../core/events/on-screen';
import { HelpDeskExpiry } from '../core/http/help-desk-session';
import { isObject, parseOutcome } from '../core/http/outcome';
import { pageAction } from '../core/http/page-action';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { savedDraft } from '../core/storage/draft-store';
import { AssistedActionService, type Success } from '../shared/help-desk/assisted-action.service';
import { accountOf } from '../shared/people/person-name';
import {
  helpDeskDraftKey,
  TargetService,
  targetUser,
  type Target,
} from '../shared/help-desk/target.service';

export type HelpDeskPage = ReturnType<typeof helpDeskPage>;

/**
 * Returns what all help-desk pages need, such as the caller that the agent helps, and functions
 * that send requests.
 *
 * Call it in the injection context of the page. The page's route needs `targetUser.guard`, which
 * opens the user selection if no caller is selected.
 */
export function helpDeskPage(subModule: string) {
  const action = inject(AssistedActionService);
  const targets = inject(TargetService);
  const target = targetUser.injectRecord();
  const isOnScreen = onScreen();
  const error = signal('');
  const sending = pageAction(() => accountOf(target()));
  let lastTarget: Target | undefined;
  const goToUserChoicePage = () => action.chooseUser(subModule);

  targets.resumeSession();
  onScreenChange((isNowOnScreen) => isNowOnScreen && targets.resumeSession());
  onBackButton(() => void goToUserChoicePage());
  onPageLeave(() => error.set(''));

  return {
    menuEntry: menuEntryOf(inject(AuthService), 'hd', subModule),
    target,
    /**
     * Draft of what the agent enters for this caller. It is deleted when the action is complete.
     */
    draft: savedDraft(() => {
      const user = target();
      return user && helpDeskDraftKey(subModule, user);
    }),
    /**
     * The same user as `target`, but undefined while another page is displayed. The data that is
     * loaded for this user is then discarded, and loaded again when the agent returns.
     */
    visibleTarget: computed(() => (isOnScreen() ? target() : undefined)),
    /** Message that explains, as HTML, why the last request failed. */
    error,
    isBusy: sending.isBusy,
    /** See `HelpDeskExpiry.delayFailure`. */
    delayFailure: inject(HelpDeskExpiry).delayFailure,
    goToUserChoicePage,
    backToMainMenu: () => action.backToMainMenu(),
    /**
     * Reports that the last action succeeded, and asks whether the agent wants to help another
     * user.
     */
    offerAnother: (success: Success) =>
      lastTarget &&
      action.offerNextCaller(subModule, success, {
        target: lastTarget,
        isStillOnPage: sending.isStillOnPage,
      }),
    /**
     * Cancels the pending request. Only use this for requests that change nothing, because the
     * agent wouldn't learn the outcome of a change.
     */
    cancel: sending.cancel,

    /**
     * Sends a request and returns the response if it was successful. Otherwise, shows the text from
     * `errorTextOf` in `error`, or in a dialog if the agent has left the page.
     */
    async send<Reply>(
      call: (target: Target) => Observable<Reply>,
      errorTextOf: (reply: Reply) => string | undefined = refusalMessage,
    ) {
      const user = target();
      if (!user) return undefined;
      lastTarget = user;
      error.set('');
      const result = await sending.run(() => call(user).pipe(map((reply) => ({ reply }))));
      if (!result) return undefined;
      const text = isObject(result.reply)
        ? errorTextOf(result.reply)
        : refusalMessage(result.reply);
      if (!text) return result.reply;
      const errorText = action.hideIfSessionExpired(text);
      if (errorText)
        sending.showRefusal(() => error.set(errorText), `${accountOf(user)}: ${errorText}`);
      return undefined;
    },
  };
}

export function refusalMessage(reply: unknown) {
  const outcome = parseOutcome(reply);
  return outcome.kind === 'refused' ? outcome.text : undefined;
}

import { computed, inject, signal } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { onBackButton, onLeave, onScreen, onScreenChange } from '../core/events/on-screen';
import { HelpDeskExpiry } from '../core/http/help-desk-session';
import { isReply, parseOutcome } from '../core/http/outcome';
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
 * What all pages about the person being helped have: who it is, their session, the step back, and the end.
 * Call it while the page is being constructed; its route needs `targetUser.guard`.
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
  onLeave(() => error.set(''));

  return {
    menuEntry: menuEntryOf(inject(AuthService), 'hd', subModule),
    target,
    /** What is chosen for them on this page, until it was done. */
    draft: savedDraft(() => {
      const person = target();
      return person && helpDeskDraftKey(subModule, person);
    }),
    /** Undefined while the page is left, so that what is loaded for it goes then, and comes anew with the page. */
    present: computed(() => (isOnScreen() ? target() : undefined)),
    /** Why the last try came to nothing, as markup. */
    error,
    isBusy: sending.isBusy,
    holdFailure: inject(HelpDeskExpiry).delayFailure,
    goToUserChoicePage,
    backToMainMenu: () => action.backToMainMenu(),
    /** Ends the action that was sent last. */
    offerAnother: (success: Success) =>
      lastTarget &&
      action.offerAnother(subModule, success, {
        target: lastTarget,
        isStillOnPage: sending.isStillOnPage,
      }),
    /** Gives up what is on its way. Only for what changes nothing: the agent would never learn what became of it. */
    stop: sending.cancel,

    /**
     * Gives the reply when the call did what it should. Otherwise `error` says why not, in the words of `errorTextOf`,
     * or a dialog if the agent has left.
     */
    async send<Reply>(
      call: (target: Target) => Observable<Reply>,
      errorTextOf: (reply: Reply) => string | undefined = refusalMessage,
    ) {
      const person = target();
      if (!person) return undefined;
      lastTarget = person;
      error.set('');
      const result = await sending.run(() => call(person).pipe(map((reply) => ({ reply }))));
      if (!result) return undefined;
      const text = isReply(result.reply) ? errorTextOf(result.reply) : refusalMessage(result.reply);
      if (!text) return result.reply;
      const errorText = action.unlessExpired(text);
      if (errorText)
        sending.showRefusal(() => error.set(errorText), `${accountOf(person)}: ${errorText}`);
      return undefined;
    },
  };
}

/** Why a reply is no success. Undefined when it is one. */
export function refusalMessage(reply: unknown) {
  const outcome = parseOutcome(reply);
  return outcome.kind === 'refused' ? outcome.text : undefined;
}

import { computed, inject, linkedSignal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { defer, map, type ObservableInput } from 'rxjs';
import { UserActionRequest } from '../core/api/users/account-actions';
import { onBackButton, onScreen, onScreenChange } from '../core/events/on-screen';
import { showError } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { failureText, Refusal, refusalText } from '../core/http/outcome';
import { pageAction } from '../core/http/page-action';
import type { PersonId } from '../core/people/user.service';
import { personKey } from '../core/session/access-token';
import { AuthService } from '../core/session/auth.service';
import { savedDraft } from '../core/storage/draft-store';
import { StorageService } from '../core/storage/storage.service';
import { AppMessages } from '../core/constants/app-messages';
import { StorageKeys } from '../core/constants/storage-keys';
import { goToPreviousPage } from '../shared/forms/previous-page';
import { accountOf } from '../shared/people/person-name';
import { lifecycleUrl, entryOfRoute } from './flow-addresses';
import { lifecycleDraftKey, lifecycleTarget } from './lifecycle-target';

interface SendOptions {
  /** Says a refusal or failure on the page, as long as the person is there. */
  showFailure?: (text: string) => unknown;
  /** Drops what the page itself has been handed for the action. */
  clearStoredRecord?: () => unknown;
}

function isSamePerson(one: PersonId | undefined, other: PersonId | undefined) {
  return (
    (one && personKey(one.domain, one.userId)) === (other && personKey(other.domain, other.userId))
  );
}

/**
 * What every page after the choice of a person knows and does. Each page makes its own while it is being
 * constructed: `flow = new LifecycleFlow()`. Its route has made sure of the entry and the target.
 */
export class LifecycleFlow {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly stored = lifecycleTarget.injectRecord();

  private readonly route = inject(ActivatedRoute).snapshot;
  readonly entry = entryOfRoute(this.route)!;
  /** Read anew each time the page comes on screen. */
  readonly target = computed(() => Object.assign(new UserActionRequest(), this.stored()));
  /** Changes only when it is somebody else: the `params` of what a page loads. */
  readonly person = computed(
    () => {
      const { domain, userId } = this.target();
      return domain && userId ? { domain, userId } : undefined;
    },
    { equal: isSamePerson },
  );
  private readonly draftKey = computed(() => lifecycleDraftKey(this.entry, this.stored()));
  readonly sending = pageAction(() => accountOf(this.person()));
  private readonly isOnScreen = onScreen();
  /** What is chosen for the action. The later pages count with it: once it changes, no Forward leads beyond this one. */
  readonly draft = savedDraft(
    this.draftKey,
    () =>
      this.target().passed?.includes(this.step) &&
      this.saveTarget({ passed: this.previousSteps() }),
  );
  /** The page can still be pressed while the dialog or the page that follows a success is on its way. */
  private isAccepted = false;
  private readonly step = this.route.url.at(-1)!.path;

  /** A page with steps of its own says how it goes back from those behind the first. */
  constructor(steps?: { isPastFirstStep: () => boolean; goBack: () => void }) {
    onBackButton(
      () => (steps?.isPastFirstStep() ? steps.goBack() : this.back()),
      steps?.isPastFirstStep,
    );
    onScreenChange((isOnScreen) => {
      // Not before, or the page would show its proposals under the news of the success.
      if (this.isAccepted && !isOnScreen) this.draft.clear();
      this.isAccepted &&= !isOnScreen;
    });
  }

  /** A signal for what the page says or unfolds: it starts afresh whenever a person is picked. */
  resetForEachPerson<Value>(initialValue: () => Value) {
    return linkedSignal({ source: this.draftKey, computation: initialValue });
  }

  /** Hands on the person on screen, with this step as taken. */
  async goToNextStep(address: string, changes: Partial<UserActionRequest> = {}) {
    const { passed = this.previousSteps() } = changes;
    this.saveTarget({ ...changes, passed: [...passed, this.step] });
    await this.router.navigateByUrl(address);
  }

  private previousSteps() {
    const { passed = [] } = this.target();
    const at = passed.indexOf(this.step);
    return at < 0 ? passed : passed.slice(0, at);
  }

  saveTarget(changes: Partial<UserActionRequest> = {}) {
    this.storage.localSet(StorageKeys.TARGET_LCM_USER, { ...this.target(), ...changes });
  }

  /**
   * Sends the action, and says whether the server took it. Any reply counts, unless it has a code other than 0 and
   * no ticket. A refusal or failure has been told: in the server's words, or else as `failure`. What has been taken
   * is forgotten, so that no step back offers it again.
   */
  async send(
    call: () => ObservableInput<unknown>,
    failure: string = AppMessages.SOMETHING_WENT_WRONG,
    { showFailure, clearStoredRecord }: SendOptions = {},
  ) {
    if (this.isAccepted) return false;
    const sentDraftKey = this.draftKey();
    const answer = await this.sending.run(
      () =>
        defer(call).pipe(
          this.draft.trackResponse(),
          map((reply) => {
            const refusal = refusalText(reply, failure);
            if (refusal) throw new Refusal(refusal);
            return { reply };
          }),
        ),
      (error, context) =>
        showFailure && this.sending.isStillOnPage()
          ? showFailure(failureText(error))
          : showError(this.utility, error, error instanceof Refusal ? '' : failure, context),
    );
    this.isAccepted = !!answer;
    const next = this.storage.localGet<UserActionRequest>(StorageKeys.TARGET_LCM_USER);
    // What is in hand may be the next action already.
    if (answer && lifecycleDraftKey(this.entry, next) === sentDraftKey) {
      this.storage.localRemove(StorageKeys.TARGET_LCM_USER);
      if (!this.isOnScreen()) this.draft.clear();
      clearStoredRecord?.();
    }
    return this.isAccepted;
  }

  /**
   * Tells of the success, and then ends the action, or at once. Whoever has gone elsewhere, or has chosen somebody
   * else meanwhile, is only told.
   */
  async finish(
    message: string,
    { header, isImmediate: isImmediate }: { header?: string; isImmediate?: boolean } = {},
  ) {
    const messageClosed = this.sending.showOutcome(message, header ? { header } : {});
    if (!isImmediate) await messageClosed;
    // The page must not stay and offer the same again, however the dialog was closed.
    if (this.auth.loggedIn())
      await this.sending.navigateIfStillOnPage('/mainmenu', { replaceUrl: true });
  }

  back() {
    goToPreviousPage(this.router, lifecycleUrl(this.entry, 'userselection'));
  }

  async goToMainMenu() {
    await this.router.navigateByUrl('/mainmenu');
  }
}

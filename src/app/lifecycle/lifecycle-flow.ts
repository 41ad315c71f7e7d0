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
import { WorkflowChoice } from '../shared/requests/deciding/workflow-choice';
import { lifecycleUrl, entryOfRoute } from './flow-addresses';
import { lifecycleDraftKey, lifecycleTarget } from './lifecycle-target';

interface SendOptions {
  /**
   * Shows an error message on the page. If the user has left the page, a dialog is shown instead.
   */
  showFailure?: (text: string) => unknown;
  /**
   * Deletes data that an earlier page has stored for this action, such as the new role of a
   * transferred user. Called after the server has accepted the action.
   */
  clearStoredRecord?: () => unknown;
}

function isSamePerson(one: PersonId | undefined, other: PersonId | undefined) {
  return (
    (one && personKey(one.domain, one.userId)) === (other && personKey(other.domain, other.userId))
  );
}

/**
 * Shared logic for the pages of a lifecycle action, such as enabling or transferring a user. Used
 * on all pages that follow the selection of that user. Each page creates its own instance while it
 * is being constructed: `flow = new LifecycleFlow()`. The guards of the route ensure that the
 * action's menu entry and the selected user exist.
 */
export class LifecycleFlow {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly workflow = inject(WorkflowChoice);
  private readonly stored = lifecycleTarget.injectRecord();

  private readonly route = inject(ActivatedRoute).snapshot;
  /**
   * Menu entry of the action, such as "Transfer User". Its `subModule` is part of the URLs of the
   * pages.
   */
  readonly menuEntry = entryOfRoute(this.route)!;
  /** The selected user, with the options selected so far. Read again each time the page opens. */
  readonly target = computed(() => Object.assign(new UserActionRequest(), this.stored()));
  /**
   * The selected user. The signal changes only when another user is selected, so pages can use it
   * as `params` when they load data.
   */
  readonly person = computed(
    () => {
      const { domain, userId } = this.target();
      return domain && userId ? { domain, userId } : undefined;
    },
    { equal: isSamePerson },
  );
  private readonly draftKey = computed(() => lifecycleDraftKey(this.menuEntry, this.stored()));
  /**
   * Sends the action. `isBusy` is true in the meantime, so that the page can disable its buttons.
   */
  readonly sending = pageAction(() => accountOf(this.person()));
  private readonly isOnScreen = onScreen();
  /**
   * The user's input on this page. Later pages depend on it. If the input changes after this step
   * was completed, the browser's Forward button no longer opens the later pages.
   */
  readonly draft = savedDraft(
    this.draftKey,
    () =>
      this.target().passed?.includes(this.step) &&
      this.saveTarget({ passed: this.previousSteps() }),
  );
  /**
   * Whether the server has accepted the action. If so, the user can't send it again while the
   * success message or the next page is opening.
   */
  private isAccepted = false;
  /** Whether the action that was sent last is a request, which must be approved. */
  private isRequest = false;
  private readonly step = this.route.url.at(-1)!.path;

  /**
   * Pass `steps` if the page itself has several steps. After the first step, the Back button calls
   * `goBack` instead of leaving the page.
   */
  constructor(steps?: { isPastFirstStep: () => boolean; goBack: () => void }) {
    onBackButton(
      () => (steps?.isPastFirstStep() ? steps.goBack() : this.back()),
      steps?.isPastFirstStep,
    );
    onScreenChange((isOnScreen) => {
      // Clear the draft only after the user has left the page. Otherwise, the page would show its
      // default values behind the success message.
      if (this.isAccepted && !isOnScreen) this.draft.clear();
      this.isAccepted &&= !isOnScreen;
    });
  }

  /**
   * Returns a signal that is reset each time a user is selected for the action. Use it for error
   * messages, open sections, and other state that isn't stored in the draft.
   */
  resetForEachPerson<Value>(initialValue: () => Value) {
    return linkedSignal({ source: this.draftKey, computation: initialValue });
  }

  /**
   * Stores the displayed user with the changes, marks this step as completed, and opens the next
   * page.
   */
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

  /** Stores the selected user and the options for the next pages and for a reload. */
  saveTarget(changes: Partial<UserActionRequest> = {}) {
    this.storage.localSet(StorageKeys.TARGET_LCM_USER, { ...this.target(), ...changes });
  }

  /**
   * Sends the action, and returns whether the server has accepted it. A response with the code 0,
   * without a code, or with a `ticketId` counts as accepted.
   *
   * If the action was accepted, the stored record is deleted, so that the user can't go back and
   * send the action again. Otherwise, the user sees the server's message or `failure`.
   */
  async send(
    call: () => ObservableInput<unknown>,
    failure: string = AppMessages.SOMETHING_WENT_WRONG,
    { showFailure, clearStoredRecord }: SendOptions = {},
  ) {
    if (this.isAccepted) return false;
    const sentDraftKey = this.draftKey();
    const { isAdmin } = this.target();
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
    this.isRequest = !isAdmin;
    const next = this.storage.localGet<UserActionRequest>(StorageKeys.TARGET_LCM_USER);
    // Delete the stored record only if it still belongs to this action. The user may have started
    // another action during the request.
    if (answer && lifecycleDraftKey(this.menuEntry, next) === sentDraftKey) {
      this.storage.localRemove(StorageKeys.TARGET_LCM_USER);
      if (!this.isOnScreen()) this.draft.clear();
      clearStoredRecord?.();
    }
    return this.isAccepted;
  }

  /**
   * Shows the success message, and opens the main menu when the user closes the message. With
   * `opensMenuImmediately`, opens the main menu immediately. If the user has already left the page,
   * only the message is shown. If the action is a request, adds that it must be approved.
   */
  async finish(
    message: string,
    { header, opensMenuImmediately }: { header?: string; opensMenuImmediately?: boolean } = {},
  ) {
    const text = this.workflow.outcomeText(message, this.isRequest);
    const messageClosed = this.sending.showOutcome(text, header ? { header } : {});
    if (!opensMenuImmediately) await messageClosed;
    // Leave the page no matter how the user closed the message. Otherwise, the page would offer the
    // same action again.
    if (this.auth.loggedIn())
      await this.sending.navigateIfStillOnPage('/mainmenu', { replaceUrl: true });
  }

  back() {
    goToPreviousPage(this.router, lifecycleUrl(this.menuEntry, 'userselection'));
  }

  async goToMainMenu() {
    await this.router.navigateByUrl('/mainmenu');
  }
}

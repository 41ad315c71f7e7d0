import { computed, inject, linkedSignal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { defer, map, type ObservableInput } from 'rxjs';
import { UserActionRequest } from '../core/api/users/account-actions';
import { onBack, onScreenChange } from '../core/events/on-screen';
import { tellFailure } from '../core/feedback/tell-failure';
import { UtilityService } from '../core/feedback/utility.service';
import { Refusal, refusalText } from '../core/http/outcome';
import { sending } from '../core/http/sending';
import { personKey } from '../core/session/access-token';
import { StorageService } from '../core/storage/storage.service';
import { AppMessages } from '../core/vocabulary/app-messages';
import { StorageKeys } from '../core/vocabulary/storage-keys';
import { goToPreviousPage } from '../shared/forms/previous-page';
import { addressOf, entryOfRoute } from './flow-addresses';
import { lifecycleTarget } from './lifecycle-target';

/**
 * What every page after the choice of a person knows and does. Each page makes its own while it is being
 * constructed: `flow = new LifecycleFlow()`. Its route has made sure of the entry and the target.
 */
export class LifecycleFlow {
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private readonly stored = lifecycleTarget.inHand();

  readonly entry = entryOfRoute(inject(ActivatedRoute).snapshot)!;
  /** Read anew each time the page comes on screen. */
  readonly target = computed(() => Object.assign(new UserActionRequest(), this.stored()));
  /** Changes only when it is somebody else: the `params` of what a page loads. */
  readonly person = computed(
    () => {
      const { domain, userId } = this.target();
      return domain && userId ? { domain, userId } : undefined;
    },
    {
      equal: (one, other) =>
        (one && personKey(one.domain, one.userId)) ===
        (other && personKey(other.domain, other.userId)),
    },
  );
  readonly sending = sending();
  /** The page can still be pressed while the dialog or the page that follows a success is on its way. */
  private isTaken = false;

  /** A page with steps of its own gives `stepBack`, and calls `back` from the first of them. */
  constructor(stepBack?: () => void) {
    onBack(stepBack ?? (() => this.back()));
    onScreenChange((isOnScreen) => (this.isTaken &&= !isOnScreen));
  }

  /** A signal for something that is typed or ticked: it starts afresh for another person. */
  ofPerson<Value>(fresh: () => Value) {
    return linkedSignal({ source: this.person, computation: fresh });
  }

  /** Hands on the person on screen, also when another tab has stored somebody else meanwhile. */
  async goOn(address: string, changes: Partial<UserActionRequest> = {}) {
    this.keep(changes);
    await this.router.navigateByUrl(address);
  }

  keep(changes: Partial<UserActionRequest> = {}) {
    this.storage.localSet(StorageKeys.TARGET_LCM_USER, { ...this.target(), ...changes });
  }

  /**
   * Sends the action, and says whether the server took it. Any reply counts, unless it has a code other than 0 and
   * no ticket. A refusal or failure has been told: in the server's words, or else as `failure`. What has been taken
   * isn't sent again during this visit.
   */
  async send(
    call: () => ObservableInput<unknown>,
    failure: string = AppMessages.SOMETHING_WENT_WRONG,
  ) {
    if (this.isTaken) return false;
    const answer = await this.sending.run(
      () => defer(call).pipe(map((reply) => ({ refusal: refusalText(reply, failure) }))),
      (error) => tellFailure(this.utility, error, error instanceof Refusal ? '' : failure),
    );
    if (answer?.refusal) void this.utility.displayErrorAlert(answer.refusal);
    this.isTaken = !!answer && !answer.refusal;
    return this.isTaken;
  }

  /** Tells of the success, and then ends the action. */
  finish(message: string) {
    return this.utility.displaySuccessAlert(message, true, () => this.goToMainMenu());
  }

  back() {
    goToPreviousPage(this.router, addressOf(this.entry, 'userselection'));
  }

  async goToMainMenu() {
    await this.router.navigateByUrl('/mainmenu');
  }
}

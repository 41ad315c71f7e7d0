import { inject, Service } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { UtilityService } from '../feedback/utility.service';
import { PendingChanges } from '../http/pending-changes';
import { isSamePerson } from './access-token';
import { AuthService } from './auth.service';

/**
 * In ms. A request that is sent within this time after a click is assumed to be caused by the
 * click.
 */
const STEP_DURATION = 1000;

/** Handles a session that the server no longer accepts. */
@Service()
export class SessionEnd {
  private readonly auth = inject(AuthService);
  private readonly changes = inject(PendingChanges);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);
  private pressedAt = -STEP_DURATION;
  private arrivedAt = 0;

  constructor() {
    const press = ({ timeStamp }: Event) => (this.pressedAt = timeStamp);
    document.addEventListener('click', press, true);
    this.router.events
      .pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe(() => (this.arrivedAt = performance.now()));
  }

  /**
   * Ends the session and informs the user, only once even if several requests fail. `sentAt` is the
   * time at which the rejected request was sent. If that was right after a press, the message adds
   * that the user's last action wasn't carried out.
   */
  expired(sentAt = Infinity) {
    if (!this.auth.loggedIn()) return;
    const wasCausedByPress = sentAt - this.pressedAt < STEP_DURATION;
    const isStepCompleted = Math.max(this.changes.lastCompletedAt, this.arrivedAt) > this.pressedAt;
    void this.end(wasCausedByPress && !isStepCompleted);
  }

  private async end(wasStepRejected: boolean) {
    // Don't read the user from storage here: if another tab has already ended the session, that
    // deletes what this tab must preserve.
    const user = this.auth.loggedUser()!;
    void this.auth.expireSession(this.router.url);
    await this.router.navigateByUrl('/login');
    const message = 'Your session has expired, please re-authenticate.';
    const rejection = wasStepRejected ? "Your last action wasn't completed." : '';
    const answer = await this.utility.ask({
      type: 'error',
      header: 'Please Re-authenticate',
      message: `${message} ${rejection}`.trim(),
      closesWithPage: true,
    });
    // A phone may sign the user in by itself, which closes the message before they have read it.
    const nextUser = this.auth.loggedUser();
    if (rejection && !answer && nextUser && isSamePerson(user, nextUser))
      await this.utility.displayErrorAlert(rejection);
  }
}

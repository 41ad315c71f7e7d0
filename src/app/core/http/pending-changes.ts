import { Service } from '@angular/core';
import {
  BehaviorSubject,
  delay,
  finalize,
  first,
  ReplaySubject,
  share,
  takeUntil,
  tap,
  type Observable,
} from 'rxjs';
import { SessionEvent } from '../events/event.service';
import { sessionEvents } from '../events/on-logout';

/** Time in ms for which a change may continue after its session has ended. */
const MAX_TIME_AFTER_SESSION = 60_000;

/**
 * Lets requests that change something continue if the user signs out right after sending them. The
 * page no longer receives the response.
 */
@Service()
export class PendingChanges {
  private readonly count = new BehaviorSubject(0);
  private readonly sessionEnded = sessionEvents(SessionEvent.Logout, SessionEvent.Expired);
  /** Emits once, as soon as no change is pending. */
  readonly allCompleted = this.count.pipe(first((count) => !count));
  /** When the last change was completed, as a value of `performance.now`. */
  lastCompletedAt = 0;

  track<Answer>(change: Observable<Answer>) {
    this.count.next(this.count.value + 1);
    return change.pipe(
      takeUntil(this.sessionEnded.pipe(delay(MAX_TIME_AFTER_SESSION))),
      tap({ complete: () => (this.lastCompletedAt = performance.now()) }),
      finalize(() => this.count.next(this.count.value - 1)),
      share({ connector: () => new ReplaySubject(), resetOnRefCountZero: false }),
      takeUntil(this.sessionEnded),
    );
  }
}

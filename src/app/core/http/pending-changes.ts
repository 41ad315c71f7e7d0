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

/** In ms. So long a change goes on after the session that it belongs to. */
const LONGEST_REST = 60_000;

/**
 * What somebody has sent off is done, also when they sign out at once: the request goes on, though its page hears no
 * more of it.
 */
@Service()
export class PendingChanges {
  private readonly count = new BehaviorSubject(0);
  private readonly end = sessionEvents(SessionEvent.Logout, SessionEvent.Expired);
  /** Delivers once, when there is none. */
  readonly allCompleted = this.count.pipe(first((count) => !count));
  /** When the last one was made, in the time of `performance.now`. */
  lastCompletedAt = 0;

  track<Answer>(change: Observable<Answer>) {
    this.count.next(this.count.value + 1);
    return change.pipe(
      takeUntil(this.end.pipe(delay(LONGEST_REST))),
      tap({ complete: () => (this.lastCompletedAt = performance.now()) }),
      finalize(() => this.count.next(this.count.value - 1)),
      share({ connector: () => new ReplaySubject(), resetOnRefCountZero: false }),
      takeUntil(this.end),
    );
  }
}

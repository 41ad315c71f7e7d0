import { Service } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

export const SessionEvent = {
  Login: 0,
  Logout: 1,
  RefreshToken: 2,
  Expired: 3,
  BackPage: 4,
} as const;
export type SessionEvent = (typeof SessionEvent)[keyof typeof SessionEvent];

/** Announces changes of the session, such as a logout, to pages and services. */
@Service()
export class EventService {
  readonly sessionUpdate = new BehaviorSubject<SessionEvent | undefined>(undefined);

  loggedOut() {
    this.sessionUpdate.next(SessionEvent.Logout);
  }

  /**
   * Announces that the server has ended the session. If the same user signs in again, `resumed`
   * follows.
   */
  expired() {
    this.sessionUpdate.next(SessionEvent.Expired);
  }

  resumed() {
    this.sessionUpdate.next(SessionEvent.Login);
  }

  /**
   * Makes the current page go back. Clears the event at once, because the next page would otherwise
   * receive it and go back, too.
   */
  backPage() {
    this.sessionUpdate.next(SessionEvent.BackPage);
    this.sessionUpdate.next(undefined);
  }
}

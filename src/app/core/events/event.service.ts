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

/** Tells every screen and service what happens to the session. */
@Service()
export class EventService {
  readonly sessionUpdate = new BehaviorSubject<SessionEvent | undefined>(undefined);

  loggedOut() {
    this.sessionUpdate.next(SessionEvent.Logout);
  }

  /** The server has ended the session. Its person may sign in again and go on, which `resumed` tells. */
  expired() {
    this.sessionUpdate.next(SessionEvent.Expired);
  }

  resumed() {
    this.sessionUpdate.next(SessionEvent.Login);
  }

  /** Cleared at once, so that a page opened next does not step back too. */
  backPage() {
    this.sessionUpdate.next(SessionEvent.BackPage);
    this.sessionUpdate.next(undefined);
  }
}

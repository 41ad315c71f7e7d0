import { DestroyRef, inject, Injector, Service } from '@angular/core';
import { loadOnce } from '../events/load-once';
import { AuthService } from '../session/auth.service';
import type { PushService } from './push.service';

/**
 * Starts, stops and updates push messages when the session changes. This is the only push code in
 * the first load.
 */
@Service()
export class PushFollower {
  private readonly auth = inject(AuthService);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private isSetUp = false;
  /**
   * Loads the code once for all callers, so that their calls run in order. Otherwise, an earlier
   * call could run last, and undo the changes of a later one.
   */
  private readonly load = loadOnce(() => import('./push.service'));

  constructor() {
    this.auth.signedIn.subscribe(() => void this.setUp());
    this.auth.accessTokenReceived.subscribe((user) => {
      const token = this.auth.getFirebaseToken();
      if (token) void this.withPush((push) => push.checkFirebaseToken(token, user));
    });
    this.auth.signingOut.subscribe((waitFor) => {
      // The application also signs out when it starts for the first time. Don't load the push code
      // in this case, because there is nothing to end.
      if (!this.isSetUp && !this.auth.getFirebaseToken()) return;
      waitFor(
        this.withPush((push) => Promise.allSettled([push.logout(), push.clearFirebaseToken()])),
      );
    });
  }

  /** Starts to receive push messages, with or without a signed-in user. */
  setUp() {
    this.isSetUp = true;
    return this.withPush((push) => push.setUpFCM(this.auth.loggedIn()));
  }

  /**
   * Runs a function with the push service. Errors are only logged, because everything else works
   * without push messages.
   */
  private async withPush(use: (push: PushService) => Promise<unknown>) {
    try {
      const { PushService } = await this.load();
      if (!this.destroyRef.destroyed) await use(this.injector.get(PushService));
    } catch (error) {
      console.warn(error);
    }
  }
}

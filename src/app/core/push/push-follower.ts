import { DestroyRef, inject, Injector, Service } from '@angular/core';
import { loadOnce } from '../events/load-once';
import { AuthService } from '../session/auth.service';
import type { PushService } from './push.service';

/** Keeps push messages and the device registry in step with the session. All of push that the first page loads. */
@Service()
export class PushFollower {
  private readonly auth = inject(AuthService);
  private readonly injector = inject(Injector);
  private readonly life = inject(DestroyRef);
  private isSetUp = false;
  /** Once for all who wait: of two imports under way, the later one may come first, and undo what is newer. */
  private readonly load = loadOnce(() => import('./push.service'));

  constructor() {
    this.auth.signedIn.subscribe(() => void this.setUp());
    this.auth.accessTokenReceived.subscribe((user) => {
      const token = this.auth.getFirebaseToken();
      if (token) void this.withPush((push) => push.checkFirebaseToken(token, user));
    });
    this.auth.signingOut.subscribe((waitFor) => {
      // A first visit begins with a sign-out too, and must not wait for code that has nothing to end.
      if (!this.isSetUp && !this.auth.getFirebaseToken()) return;
      waitFor(
        this.withPush((push) => Promise.allSettled([push.logout(), push.clearFirebaseToken()])),
      );
    });
  }

  /** Lets the device receive push messages: as one on which somebody is signed in, or nobody. */
  setUp() {
    this.isSetUp = true;
    return this.withPush((push) => push.setUpFCM(this.auth.loggedIn()));
  }

  /** Without push messages everything else goes on. */
  private async withPush(use: (push: PushService) => Promise<unknown>) {
    try {
      const { PushService } = await this.load();
      if (!this.life.destroyed) await use(this.injector.get(PushService));
    } catch (error) {
      console.warn(error);
    }
  }
}

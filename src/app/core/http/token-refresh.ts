import { inject, Service } from '@angular/core';
import { finalize, ReplaySubject, share, type Observable } from 'rxjs';
import { AuthService } from '../session/auth.service';
import type { CallSession } from '../session/session-state';

/**
 * Gets a new access token. If several requests of a session need one at the same time, it's
 * requested only once.
 */
@Service()
export class TokenRefresh {
  private readonly auth = inject(AuthService);
  private refresh?: { of: string | undefined; token: Observable<string> } | undefined;

  get isRefreshing() {
    return !!this.refresh;
  }

  /** Gets a new access token. Fails if the server doesn't return one. */
  newToken(session: CallSession) {
    // Don't share a running refresh that belongs to another session.
    if (this.refresh?.of !== session.refreshToken) {
      const refresh = {
        of: session.refreshToken,
        token: this.auth.refreshToken(session).pipe(
          finalize(() => {
            if (this.refresh === refresh) this.refresh = undefined;
          }),
          share({ connector: () => new ReplaySubject(1), resetOnRefCountZero: false }),
        ),
      };
      this.refresh = refresh;
    }
    return this.refresh!.token;
  }
}

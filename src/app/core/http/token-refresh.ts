import { inject, Service } from '@angular/core';
import { finalize, map, ReplaySubject, share, type Observable } from 'rxjs';
import { AuthService } from '../session/auth.service';

/** Gets a new access token once for all requests that wait for one. */
@Service()
export class TokenRefresh {
  private readonly auth = inject(AuthService);
  private refresh?: Observable<string>;

  get isRefreshing() {
    return !!this.refresh;
  }

  /** Fails when there is no new token. */
  newToken() {
    this.refresh ??= this.auth.refreshToken().pipe(
      map((reply) => {
        if ('access_token' in reply) return reply.access_token;
        throw new Error('There is no new token.');
      }),
      finalize(() => (this.refresh = undefined)),
      share({ connector: () => new ReplaySubject(1), resetOnRefCountZero: false }),
    );
    return this.refresh;
  }
}

import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { UtilityService } from '../feedback/utility.service';
import { SharedDataService } from '../cache/shared-data.service';
import { AuthService } from './auth.service';

/** What happens when the server no longer accepts the session. */
@Service()
export class SessionEnd {
  private readonly auth = inject(AuthService);
  private readonly data = inject(SharedDataService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  /** Many requests may learn of it together: the person is told once. */
  expired() {
    if (!this.auth.loggedIn()) return;
    void this.end();
  }

  private async end() {
    this.data.clearUserData();
    const signedOut = this.auth.doLogoutUser();
    await this.router.navigateByUrl('/login');
    await this.utility.displayGenericAlert({
      type: 'error',
      header: 'Please Re-authenticate',
      message: 'Your session has expired, please re-authenticate.',
    });
    await signedOut;
  }
}

import { inject, Service } from '@angular/core';
import { PmService } from '../api/pm/pm.service';
import { RdsService } from '../discovery/rds.service';
import { StorageService } from '../storage/storage.service';
import { StorageKeys } from '../vocabulary/storage-keys';
import { AuthService } from './auth.service';

/** The way of people who can't sign in: from the captcha to an unlocked account or a new password. */
@Service()
export class AnonymousRoad {
  private readonly auth = inject(AuthService);
  private readonly pm = inject(PmService);
  private readonly rds = inject(RdsService);
  private readonly storage = inject(StorageService);

  /** Forgets who was on it. Computers are shared: call it wherever the road ends at the sign-in page. */
  end() {
    if (this.auth.loggedIn()) return;
    this.rds.anonToken = undefined;
    this.pm.forget();
    for (const key of [
      StorageKeys.ACCESS_TOKEN,
      StorageKeys.ANON_PM_TOKEN,
      StorageKeys.ANON_USER_DATA,
      StorageKeys.PM_MFA_SESSION_ID,
      StorageKeys.KH_USER_CONNECTORS,
      StorageKeys.KH_CONNECTOR_RESULTS,
    ]) {
      this.storage.localRemove(key);
    }
  }
}

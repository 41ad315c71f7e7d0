import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { tap, type Observable } from 'rxjs';
import type { Connector } from '../core/api/pm/password-records';
import { PmService } from '../core/api/pm/pm.service';
import { CacheBucket, CacheService } from '../core/cache/cache.service';
import { RdsService, type UserLookup } from '../core/discovery/rds.service';
import { UtilityService } from '../core/feedback/utility.service';
import { AuthService } from '../core/session/auth.service';
import { StorageService } from '../core/storage/storage.service';
import { MfaConstants } from '../core/vocabulary/mfa-constants';
import { StorageKeys } from '../core/vocabulary/storage-keys';

/** What people do to their accounts, whether they are signed in or came through the captcha. */
@Service()
export class OwnAccountsService {
  private readonly auth = inject(AuthService);
  private readonly cache = inject(CacheService);
  private readonly pm = inject(PmService);
  private readonly rds = inject(RdsService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  /** Each page takes up the proof of who somebody is, which survives a reload in storage. */
  resume() {
    this.pm.authSessionToken = this.storage.localGet(StorageKeys.PM_MFA_SESSION_ID, false) ?? '';
  }

  /** The systems that were chosen. Empty when somebody arrives without a choice. */
  chosen() {
    if (!this.pm.userConnectors.length) {
      const stored = this.storage.localGet<Connector[]>(StorageKeys.KH_USER_CONNECTORS);
      this.pm.userConnectors = stored ?? [];
    }
    return this.pm.userConnectors;
  }

  choose(connectors: Connector[]) {
    this.pm.userConnectors = connectors;
    this.storage.localSet(StorageKeys.KH_USER_CONNECTORS, connectors);
  }

  /** A lapsed proof is forgotten, or the selector would offer its methods again. */
  forgetProof() {
    this.pm.authenticationPickList = null;
    this.pm.authSessionToken = '';
    this.storage.localRemove(StorageKeys.PM_MFA_SESSION_ID);
  }

  /** Tells that the proof has lapsed, and leads to where a new one begins. */
  askForProof(selector: string) {
    this.forgetProof();
    return this.utility.displayGenericAlert({
      type: 'error',
      header: 'Please re-authenticate',
      message: 'The user MFA session has expired, please re-authenticate.',
      buttons: [{ text: 'OK', handler: () => this.router.navigateByUrl(selector) }],
    });
  }

  getConnectors() {
    return this.auth.loggedIn()
      ? this.pm.getKHConnectors(...this.person())
      : this.rds.anonGetKHConnectors(this.pm.authSessionToken, this.lookup());
  }

  unlock(ids: number[]) {
    const reply = this.auth.loggedIn()
      ? this.pm.unlockAccount(...this.person(), ids)
      : this.rds.anonUnlockAccount(this.pm.authSessionToken, this.lookup(), ids);
    return this.changing(reply);
  }

  /** Throws for a password that `isOneByte` refuses. */
  reset(password: string, ids: number[]) {
    const reply = this.auth.loggedIn()
      ? this.pm.resetPassword(...this.person(), password, ids, false)
      : this.rds.anonResetPassword(this.pm.authSessionToken, this.lookup(), ids, password);
    return this.changing(reply);
  }

  /** What was known of the person's accounts, such as that they are locked, no longer holds. */
  private changing<Reply>(reply: Observable<Reply>) {
    return reply.pipe(tap(() => this.cache.cleanBucket(CacheBucket.USER_SUMMARY)));
  }

  private person(): [domain: string, userId: string] {
    const user = this.auth.getDecodedUserData();
    return [user?.UserPrimaryDomain ?? '', user?.UserId ?? ''];
  }

  private lookup() {
    return this.storage.localGet<UserLookup>(StorageKeys.ANON_USER_DATA) ?? {};
  }
}

/** Whether a call failed because the proof of who somebody is has lapsed. */
export function isProofLapsed(error: unknown) {
  return (
    error instanceof HttpErrorResponse &&
    error.status === 403 &&
    (JSON.stringify(error.error) ?? '').includes(MfaConstants.CREDENTIAL_NOT_HAVE_PERM)
  );
}

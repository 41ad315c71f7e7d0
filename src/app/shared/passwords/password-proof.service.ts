import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { PmService } from '../../core/api/pm/pm.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { AuthService } from '../../core/session/auth.service';
import { StorageService } from '../../core/storage/storage.service';
import { MfaConstants } from '../../core/constants/mfa-constants';
import { StorageKeys } from '../../core/constants/storage-keys';

/** In ms. After such a pause, a user who isn't signed in has to verify their identity again. */
const LONGEST_PAUSE = 5 * 60_000;

/** The proof of who somebody is, as the pages that come after it need it. */
@Service()
export class PasswordProofService {
  private readonly auth = inject(AuthService);
  private readonly pm = inject(PmService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  constructor() {
    // Captured before the page reacts, because the press may be that of the computer's next user.
    for (const type of ['pointerdown', 'keydown'])
      document.addEventListener(type, () => this.notePress(), { capture: true });
  }

  /** Each page takes it up anew: it survives a reload in storage. */
  resume() {
    this.endAfterPause();
    this.pm.authSessionToken = this.storage.localGet(StorageKeys.PM_MFA_SESSION_ID, false) ?? '';
    if (this.pm.authSessionToken && !this.auth.loggedIn() && !this.lastPress)
      this.storage.localSet(StorageKeys.PM_LAST_PRESS, Date.now());
  }

  private get lastPress() {
    return this.storage.localGet<number>(StorageKeys.PM_LAST_PRESS);
  }

  private notePress() {
    this.endAfterPause();
    if (this.lastPress) this.storage.localSet(StorageKeys.PM_LAST_PRESS, Date.now());
  }

  private endAfterPause() {
    if (this.lastPress && Date.now() - this.lastPress > LONGEST_PAUSE) this.forget();
  }

  /** Whether a user who isn't signed in has to verify their identity again. */
  get hasEnded() {
    return !this.auth.loggedIn() && !this.pm.authSessionToken;
  }

  /**
   * Ends the verification of a user who has what they came for, unless they are signed in. Users who can't sign in are
   * often at another user's computer, and leave the page open.
   */
  finish() {
    if (!this.auth.loggedIn()) this.forget();
  }

  /** A lapsed proof is forgotten, or the selector would offer its methods again. */
  forget() {
    this.pm.authenticationPickList = null;
    this.pm.authSessionToken = '';
    this.storage.localRemove(StorageKeys.PM_MFA_SESSION_ID);
    this.storage.localRemove(StorageKeys.PM_LAST_PRESS);
  }

  /** Tells that it has lapsed, and leads to where a new one begins. Whoever has left is only told. */
  async askAgain(selector: string, isStillOnPage = () => true) {
    this.forget();
    const pressed = await this.utility.ask({
      type: 'error',
      header: 'Please re-authenticate',
      message: 'The user MFA session has expired, please re-authenticate.',
    });
    if (pressed && isStillOnPage()) await this.router.navigateByUrl(selector);
  }
}

/** Nothing was sent, because the identity verification had already ended here. */
export class ProofLapsed extends Error {}

/** Whether a call failed because the proof of who somebody is has lapsed. */
export function isVerificationExpired(error: unknown) {
  if (error instanceof ProofLapsed) return true;
  return (
    error instanceof HttpErrorResponse &&
    error.status === 403 &&
    (JSON.stringify(error.error) ?? '').includes(MfaConstants.CREDENTIAL_NOT_HAVE_PERM)
  );
}

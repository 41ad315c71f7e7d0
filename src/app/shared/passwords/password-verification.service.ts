import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { PmService } from '../../core/api/pm/pm.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { AuthService } from '../../core/session/auth.service';
import { StorageService } from '../../core/storage/storage.service';
import { MfaConstants } from '../../core/constants/mfa-constants';
import { StorageKeys } from '../../core/constants/storage-keys';

/**
 * In ms. If a user who isn't signed in does nothing for longer than this, they must verify their
 * identity again.
 */
const MAX_PAUSE = 5 * 60_000;

/** Manages the identity verification that the password pages need. */
@Service()
export class PasswordVerificationService {
  private readonly auth = inject(AuthService);
  private readonly pm = inject(PmService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  constructor() {
    // Listen in the capture phase, so that an expired verification is deleted before the page
    // handles the event. The event may come from another person who now uses the computer.
    for (const type of ['pointerdown', 'keydown'])
      document.addEventListener(type, () => this.noteInput(), { capture: true });
  }

  /**
   * Restores the verification from storage after a page reload. Each page that needs the
   * verification calls this.
   */
  resume() {
    this.endAfterPause();
    this.pm.authSessionToken = this.storage.localGet(StorageKeys.PM_MFA_SESSION_ID, false) ?? '';
    if (this.pm.authSessionToken && !this.auth.loggedIn() && !this.lastInputTime)
      this.storage.localSet(StorageKeys.PM_LAST_PRESS, Date.now());
  }

  private get lastInputTime() {
    return this.storage.localGet<number>(StorageKeys.PM_LAST_PRESS);
  }

  private noteInput() {
    this.endAfterPause();
    if (this.lastInputTime) this.storage.localSet(StorageKeys.PM_LAST_PRESS, Date.now());
  }

  private endAfterPause() {
    if (this.lastInputTime && Date.now() - this.lastInputTime > MAX_PAUSE) this.forget();
  }

  /** Whether a user who isn't signed in has to verify their identity again. */
  get hasEnded() {
    return !this.auth.loggedIn() && !this.pm.authSessionToken;
  }

  /**
   * Deletes the verification after the user has completed their task, unless they are signed in.
   * Users who can't sign in often use a colleague's computer, and leave the page open.
   */
  forgetUnlessSignedIn() {
    if (!this.auth.loggedIn()) this.forget();
  }

  /**
   * Deletes the verification and its list of MFA methods. Otherwise, the page for selecting an MFA
   * method would still offer the methods of an expired verification.
   */
  forget() {
    this.pm.authenticationPickList = null;
    this.pm.authSessionToken = '';
    this.storage.localRemove(StorageKeys.PM_MFA_SESSION_ID);
    this.storage.localRemove(StorageKeys.PM_LAST_PRESS);
  }

  /**
   * Shows that the verification has expired, and opens the page where the user can verify their
   * identity again. If the user has left the page, only shows the message.
   */
  async askAgain(selector: string, isStillOnPage = () => true) {
    this.forget();
    const pressed = await this.utility.ask({
      type: 'error',
      header: 'Please re-authenticate',
      message: 'The user MFA session has expired, please re-authenticate.',
      // If the sign-in has expired, too, the sign-in page opens with its own message.
      closesWithPage: true,
    });
    if (pressed && isStillOnPage()) await this.router.navigateByUrl(selector);
  }
}

/** Thrown if a request wasn't sent because the identity verification had already expired. */
export class VerificationExpiredError extends Error {}

/** Returns whether a call failed because the identity verification has expired. */
export function isVerificationExpired(error: unknown) {
  if (error instanceof VerificationExpiredError) return true;
  return (
    error instanceof HttpErrorResponse &&
    error.status === 403 &&
    (JSON.stringify(error.error) ?? '').includes(MfaConstants.CREDENTIAL_NOT_HAVE_PERM)
  );
}

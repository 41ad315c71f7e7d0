import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { PmService } from '../../core/api/pm/pm.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { StorageService } from '../../core/storage/storage.service';
import { MfaConstants } from '../../core/vocabulary/mfa-constants';
import { StorageKeys } from '../../core/vocabulary/storage-keys';

/** The proof of who somebody is, as the pages that come after it need it. */
@Service()
export class PasswordProofService {
  private readonly pm = inject(PmService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  /** Each page takes it up anew: it survives a reload in storage. */
  resume() {
    this.pm.authSessionToken = this.storage.localGet(StorageKeys.PM_MFA_SESSION_ID, false) ?? '';
  }

  /** A lapsed proof is forgotten, or the selector would offer its methods again. */
  forget() {
    this.pm.authenticationPickList = null;
    this.pm.authSessionToken = '';
    this.storage.localRemove(StorageKeys.PM_MFA_SESSION_ID);
  }

  /** Tells that it has lapsed, and leads to where a new one begins. Whoever has left is only told. */
  async askAgain(selector: string, isHere = () => true) {
    this.forget();
    const pressed = await this.utility.ask({
      type: 'error',
      header: 'Please re-authenticate',
      message: 'The user MFA session has expired, please re-authenticate.',
    });
    if (pressed && isHere()) await this.router.navigateByUrl(selector);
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

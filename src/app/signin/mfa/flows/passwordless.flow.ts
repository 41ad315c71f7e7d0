/*
 * Runs an MFA session through the discovery service and finally exchanges it for the user's
 * tokens. The reply to `open` has to arrive first, because it supplies the session token that the
 * later requests pass on with `lookup`. The reply to `remainingMethods` can replace that token,
 * whereas `send` leaves it unchanged.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map, tap, type Observable } from 'rxjs';
import {
  toSessionResult,
  type MfaReply,
  type MfaSessionResult,
} from '../../../core/api/mfa-session';
import { RdsService, type UserLookup, type RdsReply } from '../../../core/discovery/rds.service';
import { UtilityService } from '../../../core/feedback/utility.service';
import { StorageService } from '../../../core/storage/storage.service';
import { AppMessages } from '../../../core/constants/app-messages';
import { MfaConstants } from '../../../core/constants/mfa-constants';
import { ProductType } from '../../../core/constants/mfa-providers';
import { ReturnCode } from '../../../core/constants/return-codes';
import { StorageKeys } from '../../../core/constants/storage-keys';
import type { MfaStep } from '../mfa-step';
import type { MfaFlow } from '../flow';
import { errorBodyOf, type StepResults } from '../step-results';

/** Signs users in without a password. Set `lookup` before you call any method. */
@Service()
export class PasswordlessFlow implements MfaFlow {
  private readonly rds = inject(RdsService);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  private token = '';

  lookup: UserLookup = {};

  readonly productType = ProductType.PASSWORDLESS;
  readonly unverifiedMessage = "You didn't verify yet. Check your phone and try again.";
  /**
   * The challenge component checks these entries before the shared `stepResults`. Once the
   * automatic repeats are used up, an unknown failure shows the component's own message, because
   * `text` is empty, while an already authenticated user goes on to the remaining methods.
   */
  readonly results: StepResults = {
    [ReturnCode.UNKNOWN_FAILURE]: { next: 'repeat', text: '', reset: true },
    [ReturnCode.USER_ALREADY_AUTHENTICATED]: {
      next: 'repeat',
      text: '',
      reset: true,
      then: { next: 'load remaining methods' },
    },
  };

  open() {
    return this.withStoredToken(this.rds.createAuthSession(this.lookup));
  }

  remainingMethods() {
    return this.withStoredToken(this.rds.getPickList(this.token, this.lookup));
  }

  send(step: MfaStep) {
    return this.rds
      .postMFAInfo(this.token, this.lookup, step)
      .pipe(map(({ result }) => toSessionResult(result)));
  }

  connectors() {
    return this.rds.anonGetKHConnectors(this.token, this.lookup);
  }

  /**
   * Requests the tokens of the user. The response has the same format as after a sign-in with a
   * password. Fails if the server returns no tokens.
   */
  done() {
    return this.rds.loginFromPasswordlessAuth(this.lookup, this.token);
  }

  failureMessage(error: unknown) {
    const body: unknown = error instanceof HttpErrorResponse ? error.error : undefined;
    // `JSON.stringify` returns undefined for an undefined body, so the fallback keeps `includes`
    // from throwing.
    const text = typeof body === 'string' ? body : (JSON.stringify(body) ?? '');
    if (
      (error as HttpErrorResponse).status === 403 &&
      text.includes(MfaConstants.CREDENTIAL_NOT_HAVE_PERM)
    ) {
      void this.utility.displayErrorAlert('MFA session expired. Please try again.');
      // The empty string tells the challenge component that the failure is already handled, so it
      // doesn't send the first request again.
      return '';
    }
    return errorBodyOf(error).resultMessage || AppMessages.SOMETHING_WENT_WRONG;
  }

  private withStoredToken(reply: Observable<RdsReply<MfaReply>>): Observable<MfaSessionResult> {
    return reply.pipe(
      tap(({ result }) => {
        // A reply without a token keeps the previous one, so the session can continue.
        if (!result?.authenticationSessionToken) return;
        this.token = result.authenticationSessionToken;
        this.storage.localSet(StorageKeys.PM_MFA_SESSION_ID, this.token);
      }),
      map(({ result }) => toSessionResult(result)),
    );
  }
}

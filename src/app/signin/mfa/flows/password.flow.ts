import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { of, type Observable } from 'rxjs';
import {
  toSessionResult,
  type MfaReply,
  type MfaSessionResult,
} from '../../../core/api/mfa-session';
import { PmService } from '../../../core/api/pm/pm.service';
import { UtilityService } from '../../../core/feedback/utility.service';
import { AuthService } from '../../../core/session/auth.service';
import { MfaConstants } from '../../../core/constants/mfa-constants';
import { ModuleCatalog } from '../../../core/constants/modules';
import type { MenuEntry } from '../../../core/constants/menu-items';
import type { MfaProviderId } from '../../../core/constants/mfa-providers';
import { ReturnCode } from '../../../core/constants/return-codes';
import { PasswordVerificationService } from '../../../shared/passwords/password-verification.service';
import { hasRemainingMethods } from '../methods';
import type { MfaStep } from '../mfa-step';
import type { PageFlow } from '../flow';
import { UNVERIFIED_MESSAGE } from '../step-results';

/**
 * Base class of the flows in which users verify their own identity, whether or not they are signed
 * in.
 */
export abstract class PasswordFlow implements PageFlow {
  protected readonly auth = inject(AuthService);
  protected readonly pm = inject(PmService);
  private readonly verification = inject(PasswordVerificationService);
  protected readonly utility = inject(UtilityService);
  protected readonly router = inject(Router);
  private entry?: MenuEntry;

  readonly unverifiedMessage = UNVERIFIED_MESSAGE;
  readonly noSessionMessage: string = '';

  abstract open(): Observable<MfaSessionResult>;
  abstract remainingMethods(): Observable<MfaSessionResult>;
  abstract send(step: MfaStep): Observable<MfaSessionResult>;
  abstract connectors(): Observable<unknown>;
  abstract failureMessage(error: unknown): string;
  abstract backUrl(): string;
  abstract homeUrl(): string;

  begin(entry: MenuEntry): string | undefined {
    this.entry = entry;
    this.verification.resume(entry);
    return undefined;
  }

  get isOpen() {
    return !!this.pm.authSessionToken;
  }

  methods() {
    const { authenticationPickList } = this.pm;
    if (hasRemainingMethods(authenticationPickList) && this.isOpen) {
      return of(
        toSessionResult({ returnCode: ReturnCode.SUCCESS, success: true, authenticationPickList }),
      );
    }
    // Delete the previous verification and the time of the user's last input. Otherwise, the new
    // verification could expire while the user waits for a code, because the old time makes them
    // seem inactive.
    this.clearSession();
    return this.open();
  }

  saveSession(reply: MfaReply | undefined, method?: MfaProviderId) {
    const { authenticationSessionToken: token, authenticationPickList: list = null } = reply ?? {};
    if (token) this.pm.authSessionToken = token;
    // Store the token even if it hasn't changed. The main menu deletes it from storage, but the
    // user may come back from there to finish the verification.
    this.verification.store(this.entry!);
    // If the user has just completed `method`, store the list, so that `methods` can continue this
    // session later. Otherwise, there is no progress to keep, and `methods` starts a new session,
    // because this one may have expired by then.
    if (method === undefined || list?.[method]) return;
    this.pm.authenticationPickList = list;
  }

  clearSession() {
    this.verification.forget();
  }

  async done({ innerResponse: reply }: MfaSessionResult) {
    if (!reply || !allowsNextPage(reply)) {
      await this.utility.displayErrorAlert(
        reply?.resultMessage || MfaConstants.SOMETHING_WENT_WRONG,
      );
      return '';
    }
    const { subModule, redirectUrl, url } = this.entry!;
    const page = redirectUrl || (url === 'mfa-selector' ? '' : url);
    const address = [ModuleCatalog.getPrefix(this.entry!), subModule, page].filter(Boolean);
    await this.router.navigateByUrl(`/${address.join('/')}`, { replaceUrl: true });
    return '';
  }
}

/**
 * Returns whether the user may continue. If the response has no return code, this depends on
 * whether any methods remain.
 */
function allowsNextPage({ returnCode, authenticationPickList }: MfaReply) {
  const codes: unknown[] = [
    ReturnCode.SUCCESS,
    ReturnCode.USER_ALREADY_AUTHENTICATED,
    ReturnCode.UNKNOWN_FAILURE,
  ];
  return codes.includes(returnCode ?? (authenticationPickList === null ? ReturnCode.SUCCESS : ''));
}

import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import { onLogout } from '../../events/on-logout';
import { fillPath } from '../../http/fill-path';
import { changeRequestContext, loaderHeader, ticketOptions } from '../../http/request-options';
import { toOneByteBase64 } from '../../formats/one-byte-base64';
import { AuthService } from '../../session/auth.service';
import { ApiPaths } from '../../constants/api-paths';
import { AppMessages } from '../../constants/app-messages';
import { toSessionResult, type MfaReply } from '../mfa-session';
import type {
  ChangePasswordBody,
  ChangePasswordReply,
  SystemAccount,
  SystemResult,
  SystemsReply,
  PasswordRule,
  ResetReply,
  UnlockReply,
} from './password-records';
import { getPasswordStrength } from './password-strength';

/**
 * Key under which `DraftStore` records that a change to the user's own password got no response.
 */
export const OWN_PASSWORD = 'own password';

/**
 * Client for passwords, account locks and MFA on the main server, not the access-governance server.
 * Also holds the data that the password pages pass to each other.
 */
@Service()
export class PmService {
  private readonly auth = inject(AuthService);
  private readonly http = inject(HttpClient);

  authSessionToken = '';
  /** The user's authentication methods, stored until the user has completed all required ones. */
  authenticationPickList: Record<string, unknown> | null = null;
  /**
   * Whether the user has only one authentication method. The page for selecting a method is skipped
   * then.
   */
  uniqueAuth = false;
  /** The systems that the user selected. */
  userConnectors: SystemAccount[] = [];
  connectorResults: SystemResult[] = [];

  readonly getPasswordStrength = getPasswordStrength;

  constructor() {
    onLogout(() => this.clear());
  }

  /** Clears the data of the current user so that the next user doesn't get it. */
  clear() {
    this.authSessionToken = '';
    this.authenticationPickList = null;
    this.uniqueAuth = false;
    this.userConnectors = [];
    this.connectorResults = [];
  }

  /**
   * Checks whether the company has password policies. The request succeeds if there are any, and
   * fails otherwise. The content of the response doesn't matter.
   */
  getIsPbEnabled() {
    return this.http.get<unknown>(this.url(ApiPaths.GET_PB_ENABLED));
  }

  getPolicyName(connectorId: number, userGuid: string, showLoader = false) {
    return this.http
      .get(this.url(ApiPaths.GET_POLICY_NAMES, { connectorId, userGuid }), {
        headers: loaderHeader(showLoader),
        responseType: 'text',
      })
      .pipe(map(parsePolicyName));
  }

  getPolicyDetails(connectorId: number, policyName: string, showLoader = false) {
    return this.http.get<{ pbRuleList: PasswordRule[] }>(
      this.url(ApiPaths.GET_POLICY_DETAILS, { connectorId, policyName }),
      { headers: loaderHeader(showLoader) },
    );
  }

  /** `password` is null until the user has typed something. */
  getPasswordViolations(
    connectorId: number,
    password: string | null,
    userGuid: string,
    rules: PasswordRule[],
    showLoader = false,
  ) {
    return this.http.post<{ pbRulesForEndUserDisplay: PasswordRule[] }>(
      this.url(ApiPaths.GET_PASSWORD_VIOLATIONS),
      { password, connectorId, userGuid, pBRuleList: rules },
      { headers: loaderHeader(showLoader) },
    );
  }

  changePassword(
    domain: string,
    userId: string,
    body: ChangePasswordBody,
    withSession = false,
    ticketed = true,
  ) {
    return this.http.post<ChangePasswordReply>(
      this.url(ApiPaths.CHANGE_PASSWORD, { domain, userId }),
      body,
      this.passwordChangeOptions(ticketed, withSession),
    );
  }

  /** Starts an MFA session for the signed-in user, whose ID comes from the stored access token. */
  getKHAuthSessionWithStorageUser(showLoader = true) {
    const user = this.auth.getDecodedUserData();
    return this.getKHAuthSession(user?.UserPrimaryDomain ?? '', user?.UserId ?? '', 0, showLoader);
  }

  /** Starts an MFA session. Return code 5 means that the user must enroll first. */
  getKHAuthSession(domain: string, userId: string, _productId?: number, showLoader = false) {
    return this.http
      .post<MfaReply>(
        this.url(ApiPaths.GET_KH_AUTH_SESSION, { domain, userId }),
        {},
        { headers: loaderHeader(showLoader) },
      )
      .pipe(map(toSessionResult));
  }

  getPickList(domain: string, userId: string, showLoader = false) {
    return this.http
      .get<MfaReply>(this.url(ApiPaths.PM_PICKLIST, { domain, userId }), {
        headers: loaderHeader(showLoader),
      })
      .pipe(map(toSessionResult));
  }

  postMFAInfo(domain: string, userId: string, step: object) {
    return this.http
      .post<MfaReply>(this.url(ApiPaths.PM_PICKLIST, { domain, userId }), step)
      .pipe(map(toSessionResult));
  }

  /**
   * Loads the systems on which a signed-in user may unlock their account or reset their password.
   * "KH" is the server's name for its self-service for forgotten passwords and locked accounts.
   */
  getKHConnectors(domain: string, userId: string) {
    return this.http.get<SystemsReply>(this.url(ApiPaths.KH_CONNECTORS, { domain, userId }));
  }

  /**
   * Checks whether the MFA session is still valid. If it has expired, the request fails with status
   * 403. The systems in the response aren't used.
   */
  getConnectors(domain: string, userId: string) {
    return this.http.get<unknown>(
      this.url(ApiPaths.CHANGE_PASSWORD_CONNECTORS, { domain, userId }),
    );
  }

  /** Throws an error if the server can't read a character of the password (see `isOneByte`). */
  resetPassword(
    domain: string,
    userId: string,
    newPassword: string,
    connectorIds: number[],
    ticketed = true,
  ) {
    return this.http.post<ResetReply>(
      this.url(ApiPaths.RESET_PASSWORD, { domain, userId }),
      { NewPassword: toOneByteBase64(newPassword), connectorIds },
      this.passwordChangeOptions(ticketed, true),
    );
  }

  unlockAccount(domain: string, userId: string, connectorIds: number[], ticketed = true) {
    return this.http.post<UnlockReply>(
      this.url(ApiPaths.UNLOCK_ACCOUNT, { domain, userId }),
      { connectorIds },
      this.ticket(ticketed, true),
    );
  }

  getAccountInfo() {
    return this.http.get<unknown>(this.url(ApiPaths.PM_ACCOUNT_INFO));
  }

  /**
   * Loads two settings for password fields. The first value determines whether the password
   * strength is displayed, and the second whether the policy's rules are displayed.
   */
  getPwdConfigs() {
    return this.http.get<{ value: unknown }[]>(this.url(ApiPaths.GET_PWD_MASKING_CONFIG));
  }

  private url(path: string, values: Record<string, string | number> = {}) {
    const khAuthSessionToken = this.authSessionToken;
    return this.auth.baseUrl + fillPath(path, { ...values, khAuthSessionToken });
  }

  private ticket(ticketed: boolean, withSession: boolean) {
    const khAuthSessionId = withSession ? this.authSessionToken : undefined;
    return ticketOptions(ticketed, this.auth, { khAuthSessionId });
  }

  private passwordChangeOptions(ticketed: boolean, withSession: boolean) {
    const context = changeRequestContext(AppMessages.NO_ANSWER_TO_PASSWORD);
    return { ...this.ticket(ticketed, withSession), context };
  }
}

/** Returns the policy name from a response that is either a JSON string or plain text. */
function parsePolicyName(body: string) {
  try {
    const value: unknown = JSON.parse(body);
    return typeof value === 'string' ? value : body;
  } catch {
    return body;
  }
}

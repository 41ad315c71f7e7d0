import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import { onLogout } from '../../events/on-logout';
import { fillPath } from '../../http/fill-path';
import { asChange, loaderHeader, ticketOptions } from '../../http/request-options';
import { toOneByteBase64 } from '../../formats/one-byte-base64';
import { AuthService } from '../../session/auth.service';
import { ApiPaths } from '../../constants/api-paths';
import { AppMessages } from '../../constants/app-messages';
import { toSessionResult, type MfaReply } from '../mfa-session';
import type {
  ChangePasswordBody,
  ChangePasswordReply,
  Connector,
  ConnectorResult,
  ConnectorsReply,
  PasswordRule,
  ResetReply,
  UnlockReply,
} from './password-records';
import { getPasswordStrength } from './password-strength';

/** Under this name `DraftStore` notes that a new password of one's own got no answer. */
export const OWN_PASSWORD = 'own password';

/** Passwords, locks and the proof of who one is at the main server, and what the password pages hand on. */
@Service()
export class PmService {
  private readonly auth = inject(AuthService);
  private readonly http = inject(HttpClient);

  authSessionToken = '';
  /** The methods, kept from the first choice until all are passed. */
  authenticationPickList: Record<string, unknown> | null = null;
  /** Only one method is offered, so there is nothing to choose. */
  uniqueAuth = false;
  /** The systems that the person chose. */
  userConnectors: Connector[] = [];
  connectorResults: ConnectorResult[] = [];

  readonly getPasswordStrength = getPasswordStrength;

  constructor() {
    onLogout(() => this.forget());
  }

  /** Nothing of one person may be left for the next. */
  forget() {
    this.authSessionToken = '';
    this.authenticationPickList = null;
    this.uniqueAuth = false;
    this.userConnectors = [];
    this.connectorResults = [];
  }

  /** Any answer means that there are policies, a failure that there are none. */
  getIsPbEnabled() {
    return this.http.get<unknown>(this.url(ApiPaths.GET_PB_ENABLED));
  }

  getPolicyName(connectorId: number, userGuid: string, showLoader = false) {
    return this.http
      .get(this.url(ApiPaths.GET_POLICY_NAMES, { connectorId, userGuid }), {
        headers: loaderHeader(showLoader),
        responseType: 'text',
      })
      .pipe(map(nameIn));
  }

  getPolicyDetails(connectorId: number, policyName: string, showLoader = false) {
    return this.http.get<{ pbRuleList: PasswordRule[] }>(
      this.url(ApiPaths.GET_POLICY_DETAILS, { connectorId, policyName }),
      { headers: loaderHeader(showLoader) },
    );
  }

  /** `password` is null before anything was typed. */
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
      this.toOwnPassword(ticketed, withSession),
    );
  }

  getKHAuthSessionWithStorageUser(showLoader = true) {
    const user = this.auth.getDecodedUserData();
    return this.getKHAuthSession(user?.UserPrimaryDomain ?? '', user?.UserId ?? '', 0, showLoader);
  }

  /** Begins a proof of who one is. Return code 5 means that the person has to enroll first. */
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

  getKHConnectors(domain: string, userId: string) {
    return this.http.get<ConnectorsReply>(this.url(ApiPaths.KH_CONNECTORS, { domain, userId }));
  }

  /** Asked only to learn from a 403 that the proof of who one is has lapsed. */
  getConnectors(domain: string, userId: string) {
    return this.http.get<unknown>(
      this.url(ApiPaths.CHANGE_PASSWORD_CONNECTORS, { domain, userId }),
    );
  }

  /** Throws for a password that `isOneByte` refuses. */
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
      this.toOwnPassword(ticketed, true),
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

  /** The first value says whether to rate passwords, the second whether to show the policy's rules. */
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

  private toOwnPassword(ticketed: boolean, withSession: boolean) {
    const context = asChange(AppMessages.NO_ANSWER_TO_PASSWORD);
    return { ...this.ticket(ticketed, withSession), context };
  }
}

/** The name comes as a JSON text, or bare. */
function nameIn(body: string) {
  try {
    const value: unknown = JSON.parse(body);
    return typeof value === 'string' ? value : body;
  } catch {
    return body;
  }
}

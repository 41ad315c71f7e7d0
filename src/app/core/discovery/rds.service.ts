import { HttpClient, type HttpContext } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { from, map, switchMap } from 'rxjs';
import { toSessionResult, type MfaReply } from '../api/mfa-session';
import type { SystemsReply, ResetReply, UnlockReply } from '../api/pm/password-records';
import { PhoneShell } from '../device/phone-shell';
import { changeRequestContext, loaderHeader } from '../http/request-options';
import { rdsUrl } from '../http/servers';
import { toOneByteBase64 } from '../formats/one-byte-base64';
import { StorageService } from '../storage/storage.service';
import { ApiPaths } from '../constants/api-paths';
import { AppMessages } from '../constants/app-messages';
import { StorageKeys } from '../constants/storage-keys';
import { getCapturedData } from './captured-data';

/** Identifies a user for the discovery service. */
export interface UserLookup {
  email?: string;
  companyName?: string;
  domain?: string;
  userId?: string;
}

export interface RdsReply<Result> {
  result?: Result;
  success?: boolean;
  error?: unknown;
  targetUrl?: unknown;
  unAuthorizedRequest?: unknown;
  __abp?: unknown;
}

export interface LoginResult {
  /** 1 if the user is signed in, 2 if the user is unknown, 3 if the credentials are wrong. */
  return_code?: number;
  error_message?: string;
  access_token?: string;
  refresh_token?: string;
  /** URL of the server that the user's company uses. */
  vond_url?: string;
}

export type LoginReply = RdsReply<LoginResult>;

/**
 * Client for the discovery service, which finds the server of each company. Works without a
 * signed-in user.
 */
@Service()
export class RdsService {
  private readonly http = inject(HttpClient);
  private readonly phone = inject(PhoneShell);
  private readonly storage = inject(StorageService);

  readonly rdsUrl = rdsUrl;
  /**
   * Token for the password pages that users open without signing in. Users get the token by solving
   * a captcha. It survives a reload.
   */
  anonToken = this.storage.localGet(StorageKeys.ANON_PM_TOKEN, false);

  private post<Result>(path: string, body: object, showLoader = true, context?: HttpContext) {
    return this.http.post<RdsReply<Result>>(`${rdsUrl}/${path}`, body, {
      headers: loaderHeader(showLoader),
      context,
    });
  }

  checkMFA(lookup: UserLookup) {
    return this.post<{ supported: boolean; required: boolean }>(
      ApiPaths.RDS_GET_CHECK_PASSWORDLESS,
      lookup,
    );
  }

  generateAnonToken(email: string) {
    return this.post<{ access_token: string }>(ApiPaths.RDS_ANON_TOKEN, { email });
  }

  getDomainsByCompanyName(companyName: string) {
    return this.post<string[]>(ApiPaths.RDS_GET_DOMAINS, { companyName }, false);
  }

  /** Signs the user in. `auth` is "name:password" in Base64, with one byte per character. */
  login(body: { email?: string; companyName?: string; userId?: string; auth: string }) {
    return this.post<LoginResult>('login', body);
  }

  createAuthSession(lookup: UserLookup) {
    return this.post<MfaReply>(ApiPaths.RDS_PASSWORDLESS_CREATE_SESSION, lookup);
  }

  getPickList(authSessionToken: string, lookup: UserLookup) {
    return this.post<MfaReply>(ApiPaths.RDS_PASSWORDLESS_PICKLIST, { lookup, authSessionToken });
  }

  postMFAInfo(authSessionToken: string, lookup: UserLookup, step: object) {
    return this.post<MfaReply>(ApiPaths.RDS_PASSWORDLESS_MFA_ACTION, {
      lookup,
      passwordlessRequest: { ...step, productType: 21 },
      authSessionToken,
    });
  }

  /**
   * Signs the user in after identity verification. The response is converted to the format of
   * `login`.
   */
  loginFromPasswordlessAuth(lookup: UserLookup, authSessionToken: string) {
    interface Validated {
      accessToken: { access_token: string; refresh_token: string };
      vondUrl: string;
    }
    return this.post<Validated>(ApiPaths.RDS_PASSWORDLESS_VALIDATE, {
      authSessionToken,
      lookup,
    }).pipe(
      map(({ result, error, ...rest }): LoginReply => {
        if (!result?.accessToken) throw new Error('The response has no access token.');
        const { access_token, refresh_token } = result.accessToken;
        return {
          ...rest,
          result: {
            access_token,
            refresh_token,
            vond_url: result.vondUrl,
            error_message: error as string | undefined,
          },
        };
      }),
    );
  }

  /** Requests the access token of a user who can't sign in. `token` is the solved captcha. */
  getAnonKHToken(body: { lookup: UserLookup; token: string; isAndroid: boolean }) {
    return this.post<{ access_token: string }>(ApiPaths.RDS_GET_ANON_KH_TOKEN, body).pipe(
      map(({ result }) => result),
    );
  }

  anonPmCreateAuthSession(lookup: UserLookup) {
    return this.post<MfaReply>(ApiPaths.RDS_ANON_PM_MFA_CREATE_SESSION, lookup, false).pipe(
      map(({ result }) => toSessionResult(result)),
    );
  }

  anonPmGetPickList(authSessionToken: string, lookup: UserLookup, showLoader = false) {
    const body = { lookup, authSessionToken };
    return this.post<MfaReply>(ApiPaths.RDS_ANON_PM_MFA_PICKLIST, body, showLoader).pipe(
      map(({ result }) => toSessionResult(result)),
    );
  }

  anonPmPostMFAInfo(authSessionToken: string, lookup: UserLookup, step: object) {
    const body = { lookup, passwordlessRequest: step, authSessionToken };
    return this.post<MfaReply>(ApiPaths.RDS_ANON_PM_MFA_ACTION, body).pipe(
      map(({ result }) => toSessionResult(result)),
    );
  }

  /**
   * Loads the systems on which a user who can't sign in may unlock their account or reset their
   * password.
   */
  anonGetKHConnectors(authSessionToken: string, lookup: UserLookup) {
    return this.post<SystemsReply>(ApiPaths.RDS_PM_CONNECTORS, {
      authSessionToken,
      lookup,
    }).pipe(map(({ result }) => result));
  }

  anonUnlockAccount(authSessionToken: string, lookup: UserLookup, connectorIds: number[]) {
    const body = { authSessionToken, lookup, unlockAccountDto: { connectorIds } };
    return this.post<UnlockReply>(
      ApiPaths.RDS_PM_UNLOCK_ACCOUNT,
      body,
      true,
      changeRequestContext(),
    ).pipe(map(({ result }) => result));
  }

  /** Throws an error if the server can't read a character of the password (see `isOneByte`). */
  anonResetPassword(
    authSessionToken: string,
    lookup: UserLookup,
    connectorIds: number[],
    password: string,
  ) {
    const resetPasswordDto = { newPassword: toOneByteBase64(password), connectorIds };
    const body = { authSessionToken, lookup, resetPasswordDto };
    const context = changeRequestContext(AppMessages.NO_ANSWER_TO_PASSWORD);
    return this.post<ResetReply>(ApiPaths.RDS_PM_RESET_PASSWORD, body, true, context).pipe(
      map(({ result }) => result),
    );
  }

  sendRegisterToSales(
    email: string,
    latitude: number | undefined,
    longitude: number | undefined,
    userInterface: string | undefined,
    name: string,
  ) {
    return from(getCapturedData(this.phone, latitude, longitude, userInterface)).pipe(
      switchMap((data) =>
        this.post(
          'notify-sales',
          {
            email,
            captured_data: { ...data, Name: name },
            product: 'Quillon Mobile App',
          },
          true,
          changeRequestContext(),
        ),
      ),
    );
  }

  sendBrambleUserData(
    conversationId: string,
    latitude: number | undefined,
    longitude: number | undefined,
    userInterface: string,
  ) {
    return from(getCapturedData(this.phone, latitude, longitude, userInterface)).pipe(
      switchMap((data) => this.post('bramble-user-data', { conversationId, data }, false)),
    );
  }
}

import { inject, Injector, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { DeviceVault } from '../core/device/device-vault';
import { PhoneShell } from '../core/device/phone-shell';
import {
  RdsService,
  type LoginReply,
  type LoginResult,
  type UserLookup,
} from '../core/discovery/rds.service';
import { preload } from '../core/events/preload';
import { LoadingService } from '../core/feedback/loading.service';
import { decodeAccessToken, personKey, type DecodedUserData } from '../core/session/access-token';
import { AuthService } from '../core/session/auth.service';
import { StorageService } from '../core/storage/storage.service';
import { StorageKeys } from '../core/constants/storage-keys';
import { loginBody, signInFailure, failedCallMessage, type SignInFailure } from './login-response';
import { deviceLoginName, type LoginUserForm } from './login-user-form';
import { passwordlessKey } from './passwordless-key';

export interface SignInOptions {
  /** Whether to offer passwordless sign-in, which uses MFA methods instead of a password. */
  mfaAllowed: boolean;
  /** Whether the server requires passwordless sign-in. */
  forceMfa: boolean;
  /** Undefined if the discovery service doesn't know the user. */
  lookup?: UserLookup;
}

/**
 * How the user signs in: by typing a password, with the password stored on the device, or without a
 * password.
 */
export type SignInMethod = 'password' | 'device' | 'passwordless';

const loadEnrollmentCheck = () => import('./enrollment-check');

@Service()
export class SignInService {
  private readonly auth = inject(AuthService);
  private readonly injector = inject(Injector);
  private readonly loading = inject(LoadingService);
  private readonly phone = inject(PhoneShell);
  private readonly rds = inject(RdsService);
  private readonly storage = inject(StorageService);
  private readonly vault = inject(DeviceVault);

  constructor() {
    preload(loadEnrollmentCheck);
  }

  /**
   * Returns how the user can sign in. If a request fails, the user can still use their password.
   */
  async checkMFA({
    isEmail,
    username,
    companyName,
    domain,
  }: LoginUserForm): Promise<SignInOptions> {
    const options: SignInOptions = { mfaAllowed: false, forceMfa: false };
    try {
      const company = { companyName, domain, userId: username };
      const { result } = await firstValueFrom(
        this.rds.checkMFA(isEmail ? { email: username } : company),
      );
      options.forceMfa = !!result?.required;
      options.lookup = isEmail ? await this.loadUserLookup(username) : company;
      // If the server doesn't require passwordless sign-in, use it only if the user has turned it
      // on.
      options.mfaAllowed =
        !!result?.supported &&
        !!options.lookup &&
        (options.forceMfa || this.isPasswordlessEnabled(options.lookup));
    } catch {
      options.mfaAllowed = false;
    }
    return options;
  }

  private isPasswordlessEnabled(lookup: UserLookup) {
    return this.storage.localGet<boolean>(passwordlessKey(lookup)) === true;
  }

  private async loadUserLookup(email: string): Promise<UserLookup | undefined> {
    const { result } = await firstValueFrom(this.rds.generateAnonToken(email));
    const user = result && this.auth.getAnonUserTokenData(result.access_token);
    return user && { email, domain: user.UserPrimaryDomain, userId: user.UserId };
  }

  async login(
    form: LoginUserForm,
    method: SignInMethod,
  ): Promise<{ refusal: SignInFailure } | { reply: LoginReply }> {
    void this.phone.hideKeyboard();
    const outcome = await firstValueFrom(this.rds.login(loginBody(form))).then(
      (reply) => ({ reply, refusal: signInFailure(reply) }),
      (error: unknown) => ({ refusal: failedCallMessage(error) }),
    );
    if (!outcome.refusal) return outcome;
    // Delete the stored password, because the server refused it. Otherwise, the phone would send it
    // again at each visit until the account is locked.
    if (method === 'device' && outcome.refusal.isCheckedByServer) {
      await this.vault.deleteCredentials().catch(() => undefined);
    }
    return { refusal: outcome.refusal };
  }

  /**
   * Identifies the user that this phone recognizes. Earlier versions stored only "true" or "false".
   * When the phone next signs a user in, "true" is replaced with that user.
   */
  private get owner() {
    const owner = this.storage.localGet(StorageKeys.BIOMETRIC_ID_ENABLED, false);
    return owner === 'false' ? undefined : owner;
  }

  /**
   * Stores the user's credentials so that the phone can sign them in next time. If the phone
   * already recognizes another user, keeps that user's credentials instead.
   */
  saveCredentials(form: LoginUserForm, { result }: LoginReply, method: SignInMethod) {
    const user = decodeAccessToken(result?.access_token);
    const person = personKey(user?.UserPrimaryDomain, user?.UserId);
    if (method === 'device') this.storage.localSet(StorageKeys.BIOMETRIC_ID_ENABLED, person);
    if (!this.vault.isSupported || (this.owner ?? person) !== person) return;
    const credentials = { username: deviceLoginName(form), password: form.password, person };
    this.vault.storeCredentials(credentials).catch(() => undefined);
  }

  /**
   * Returns the stored credentials if the phone recognizes its owner. Otherwise returns undefined.
   */
  async loadDeviceCredentials() {
    if (!this.owner || !(await this.vault.isAvailable())) return undefined;
    // If the phone's owner has forgotten their PIN, don't sign them in automatically. They must
    // type their password before they can set a new PIN.
    const isPinForgotten = await this.vault.isPinForgotten().catch(() => true);
    return isPinForgotten ? undefined : this.vault.credentials();
  }

  /** Returns whether the user has to enter a PIN. Only the owner of the phone has one. */
  async needsPin({ UserPrimaryDomain, UserId }: DecodedUserData) {
    const isOn = this.storage.localGet<boolean>(StorageKeys.PIN_ENABLED) !== false;
    const isOwner = personKey(UserPrimaryDomain, UserId) === this.owner;
    return isOn && isOwner && this.vault.isAvailable();
  }

  /**
   * Signs the user in on this device, and opens their first page. Until then, the loading overlay
   * covers the sign-in page, because the user could otherwise think that they aren't signed in.
   */
  startSession(result: LoginResult, username: string) {
    this.storage.localSet(StorageKeys.LOGIN_NAME, username);
    return this.loading.showLoaderDuring(() => this.openSession(result));
  }

  private async openSession({ access_token = '', refresh_token = '' }: LoginResult) {
    this.auth.doLoginUser(access_token, refresh_token);
    this.auth.validateBugseeInit();
    const mustEnroll = await loadEnrollmentCheck().then(
      ({ hasYetToEnroll }) => hasYetToEnroll(this.injector),
      () => false,
    );
    if (!this.auth.loggedIn()) return;
    await (mustEnroll ? this.auth.setEnrollmentContext() : this.auth.checkSelectedApp());
  }
}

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
import { decodeAccessToken, personKey, type DecodedUserData } from '../core/session/access-token';
import { AuthService } from '../core/session/auth.service';
import { StorageService } from '../core/storage/storage.service';
import { StorageKeys } from '../core/constants/storage-keys';
import { loginBody, signInFailure, failedCallMessage, type SignInFailure } from './login-answer';
import { deviceLoginName, type LoginUserForm } from './login-user-form';
import { passwordlessKey } from './passwordless-key';

/** How a person may sign in. */
export interface SignInOptions {
  mfaAllowed: boolean;
  forceMfa: boolean;
  /** Absent when the discovery service doesn't know them. */
  lookup?: UserLookup;
}

/** What a sign-in rests on: a typed password, the one that the device keeps, or neither. */
export type SignInMethod = 'password' | 'device' | 'passwordless';

const loadEnrollmentCheck = () => import('./enrollment-check');

/** What signing in asks of the servers. */
@Service()
export class SignInService {
  private readonly auth = inject(AuthService);
  private readonly injector = inject(Injector);
  private readonly phone = inject(PhoneShell);
  private readonly rds = inject(RdsService);
  private readonly storage = inject(StorageService);
  private readonly vault = inject(DeviceVault);

  constructor() {
    preload(loadEnrollmentCheck);
  }

  /** Whatever fails here, the person still has their password. */
  async checkMFA({
    isEmail,
    username,
    companyName,
    domain,
  }: LoginUserForm): Promise<SignInOptions> {
    const offer: SignInOptions = { mfaAllowed: false, forceMfa: false };
    try {
      const company = { companyName, domain, userId: username };
      const { result } = await firstValueFrom(
        this.rds.checkMFA(isEmail ? { email: username } : company),
      );
      offer.forceMfa = !!result?.required;
      offer.lookup = isEmail ? await this.loadUserLookup(username) : company;
      // Who may choose signs in without a password only where they have said so.
      offer.mfaAllowed =
        !!result?.supported &&
        !!offer.lookup &&
        (offer.forceMfa || this.isPasswordlessEnabled(offer.lookup));
    } catch {
      offer.mfaAllowed = false;
    }
    return offer;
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
    by: SignInMethod,
  ): Promise<{ refusal: SignInFailure } | { reply: LoginReply }> {
    void this.phone.hideKeyboard();
    const answer = await firstValueFrom(this.rds.login(loginBody(form))).then(
      (reply) => ({ reply, refusal: signInFailure(reply) }),
      (error: unknown) => ({ refusal: failedCallMessage(error) }),
    );
    if (!answer.refusal) return answer;
    // Tried at each visit, a password that is no longer right would lock the account.
    if (by === 'device' && answer.refusal.isCheckedByServer) {
      await this.vault.forgetCredentials().catch(() => undefined);
    }
    return { refusal: answer.refusal };
  }

  /** Whom the phone is to recognise. An earlier version noted only whether it should, until it next signs them in. */
  private get owner() {
    const owner = this.storage.localGet(StorageKeys.BIOMETRIC_ID_ENABLED, false);
    return owner === 'false' ? undefined : owner;
  }

  /** For the next time, should the person want the phone to recognise them. Its owner stays, whoever borrows it. */
  saveCredentials(form: LoginUserForm, { result }: LoginReply, by: SignInMethod) {
    const user = decodeAccessToken(result?.access_token);
    const person = personKey(user?.UserPrimaryDomain, user?.UserId);
    if (by === 'device') this.storage.localSet(StorageKeys.BIOMETRIC_ID_ENABLED, person);
    if (!this.vault.isThere || (this.owner ?? person) !== person) return;
    const credentials = { username: deviceLoginName(form), password: form.password, person };
    this.vault.keepCredentials(credentials).catch(() => undefined);
  }

  /** Nothing unless the phone recognises its owner. */
  async loadDeviceCredentials() {
    if (!this.owner || !(await this.vault.isAvailable())) return undefined;
    // Who sets a new PIN has to know more than the phone does.
    const isPinForgotten = await this.vault.isPinForgotten().catch(() => true);
    return isPinForgotten ? undefined : this.vault.credentials();
  }

  /** Only the phone's owner has one. */
  async needsPin({ UserPrimaryDomain, UserId }: DecodedUserData) {
    const isOn = this.storage.localGet<boolean>(StorageKeys.PIN_ENABLED) !== false;
    const isOwner = personKey(UserPrimaryDomain, UserId) === this.owner;
    return isOn && isOwner && this.vault.isAvailable();
  }

  /** Signs in on this device, and opens the person's first page. */
  async startSession({ access_token = '', refresh_token = '' }: LoginResult) {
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

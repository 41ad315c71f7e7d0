import { HttpClient } from '@angular/common/http';
import { inject, Injector, signal } from '@angular/core';
import { EventService } from '../events/event.service';
import { StorageService } from '../storage/storage.service';
import { StorageKeys, TabKeys } from '../constants/storage-keys';
import { decodeAccessToken, personKey, type DecodedUserData } from './access-token';
import { ExpiredSession } from './expired-session';

/**
 * Session to which a request belongs. With this data, the request can be completed even if another
 * user has signed in since it was sent.
 */
export interface CallSession {
  baseUrl: string;
  refreshToken: string | undefined;
}

/**
 * Contains the signed-in user and the addresses of the servers. They are restored from the device's
 * storage without a request.
 */
export class SessionState {
  protected readonly storage = inject(StorageService);
  protected readonly http = inject(HttpClient);
  protected readonly events = inject(EventService);
  /**
   * Used to get services that inject the session themselves. In the constructor, this would be a
   * circular dependency.
   */
  protected readonly injector = inject(Injector);
  protected readonly expiredSession = inject(ExpiredSession);
  /**
   * The page and menu entry that were open when the user's previous session expired. After signing
   * in again, the user returns there once.
   */
  protected interrupted: ReturnType<ExpiredSession['restore']>;

  baseUrl = this.storage.localGet(StorageKeys.BASE_URL, false) ?? '';
  agBaseUrl = this.storage.localGet(StorageKeys.AG_BASE_URL, false) ?? '';
  repBaseUrl = this.storage.localGet(StorageKeys.REPORTS_BASE_URL, false) ?? '';

  private readonly wasLoggedIn = this.storage.localGet<boolean>(StorageKeys.LOGGED_IN) === true;
  /**
   * Whether a user is signed in. False if the access token can't be read, because the pages
   * wouldn't know whose data to load.
   */
  readonly loggedIn = signal(this.wasLoggedIn && !!this.getDecodedUserData());
  /**
   * Whether the server address or a readable token is missing. In this case, the application signs
   * out when it starts.
   *
   * If the user can't sign in and is unlocking their account, this is always false. Signing out
   * would delete their identity verification.
   */
  protected readonly isBroken = this.wasLoggedIn
    ? !this.baseUrl || !this.loggedIn()
    : !this.baseUrl && !this.storage.localGet(StorageKeys.ANON_PM_TOKEN, false);
  /**
   * The signed-in user. Undefined for users who can't sign in and are unlocking their account,
   * although they also have a token.
   */
  readonly loggedUser = signal(
    this.loggedIn() && this.baseUrl ? this.getDecodedUserData() : undefined,
  );
  private sessionId = this.storage.localGet(StorageKeys.SESSION_ID, false);

  /** Whether a session is stored. Another tab may have started it since this tab was opened. */
  get hasStoredSession() {
    return (
      this.storage.localGet<boolean>(StorageKeys.LOGGED_IN) === true &&
      !!this.storage.localGet(StorageKeys.BASE_URL, false) &&
      !!this.getDecodedUserData()
    );
  }

  /**
   * Whether the stored session is still the one of this tab. False if the user has signed out, or
   * if another user has signed in.
   */
  get isCurrent() {
    return (
      this.sessionId === this.storage.localGet(StorageKeys.SESSION_ID, false) &&
      keyOf(this.loggedUser()) === keyOf(this.getDecodedUserData())
    );
  }

  /** Whether the server has ended the user's session, and another tab has already noticed this. */
  get hasExpired() {
    return this.storage.localGet(StorageKeys.LAPSED_PERSON, false) === this.displayedUser;
  }

  /** Key of the user whose pages this tab shows, even if the user has signed out in another tab. */
  protected get displayedUser() {
    return this.withServer(keyOf(this.loggedUser()));
  }

  /**
   * Returns the access token of the session. If nobody is signed in, returns the token of a user
   * who unlocks their account or resets their password in this tab.
   */
  getJwtToken() {
    const isSignedIn = this.storage.localGet<boolean>(StorageKeys.LOGGED_IN) === true;
    const anonymousToken = isSignedIn
      ? undefined
      : this.storage.localGet(StorageKeys.ANON_PM_TOKEN, false);
    return anonymousToken ?? this.storage.localGet(StorageKeys.ACCESS_TOKEN, false);
  }

  getRefreshToken() {
    return this.storage.localGet(StorageKeys.REFRESH_TOKEN, false);
  }

  /** Returns the push token. Requests that change something send it as `fireBaseToken`. */
  getFirebaseToken() {
    return this.storage.localGet(StorageKeys.FIREBASE_TOKEN, false);
  }

  getDecodedUserData() {
    return decodeAccessToken(this.getJwtToken());
  }

  /** Domain and ID of the user in the access token, for use in the URLs of requests. */
  get account() {
    const user = this.getDecodedUserData();
    return { domain: user?.UserPrimaryDomain ?? '', userId: user?.UserId ?? '' };
  }

  getAnonUserTokenData(token: string) {
    return decodeAccessToken(token);
  }

  /** Key of the user in the access token. Empty if there is no readable token. */
  get domainUserId() {
    return keyOf(this.getDecodedUserData());
  }

  /** Storage key of the main menu, which each user can customize. */
  get mainMenuKey() {
    return `${this.domainUserId}_mainMenuItems`;
  }

  setBaseUrl(url: string) {
    this.baseUrl = url;
    this.storage.localSet(StorageKeys.BASE_URL, url);
  }

  setLoginState(loggedIn: boolean) {
    this.storage.localSet(StorageKeys.LOGGED_IN, loggedIn);
    this.loggedIn.set(loggedIn);
  }

  storeTokens(accessToken: string, refreshToken: string) {
    this.storeAccessToken(accessToken);
    this.storage.localSet(StorageKeys.REFRESH_TOKEN, refreshToken);
  }

  /**
   * Stores an access token. A user's first token starts a session. Later tokens, for example after
   * an enrollment, continue the session.
   */
  protected storeAccessToken(token: string) {
    const userKey = keyOf(decodeAccessToken(token));
    const continuesSession = this.hasStoredSession && this.domainUserId === userKey;
    if (!continuesSession) this.storage.beginSession();
    this.storage.localSet(StorageKeys.ACCESS_TOKEN, token);
    this.storage.localRemove(StorageKeys.LAPSED_PERSON);
    if (!continuesSession) this.joinSession(userKey);
  }

  /** Makes this tab part of the stored session. */
  protected joinSession(userKey: string) {
    this.sessionId = this.storage.localGet(StorageKeys.SESSION_ID, false);
    this.interrupted = this.expiredSession.restore(this.withServer(userKey));
  }

  /** Adds the server's address to a user key, because each server has its own users. */
  protected withServer(userKey: string) {
    return `${this.storage.localGet(StorageKeys.BASE_URL, false)} ${userKey}`;
  }

  setOidcData(user: DecodedUserData) {
    this.storage.localSet(StorageKeys.OIDC_DATA, {
      oidc_cookie: user.OIDC_cookie,
      oidc_session: user.OIDC_session,
      oidc_id_token: user.OIDC_id_token,
    });
  }

  clearUserStorageData() {
    for (const key of [
      StorageKeys.AG_BASE_URL,
      StorageKeys.ACCESS_TOKEN,
      StorageKeys.REFRESH_TOKEN,
      StorageKeys.LOGIN_NAME,
      StorageKeys.OIDC_DATA,
      StorageKeys.SSO_TOKEN,
      StorageKeys.SSO_HOME_VIEW,
      StorageKeys.OPENED_APPS,
      StorageKeys.AUTO_SIGN_ON_DONE,
      StorageKeys.MAIN_BUCKET,
      StorageKeys.MENU_ENTRY,
      ...TabKeys,
      StorageKeys.SESSION_ID,
    ]) {
      this.storage.localRemove(key);
    }
  }
}

function keyOf(user: DecodedUserData | undefined) {
  return user ? personKey(user.UserPrimaryDomain, user.UserId) : '';
}

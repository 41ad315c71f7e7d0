import { HttpClient } from '@angular/common/http';
import { inject, Injector, signal } from '@angular/core';
import { EventService } from '../events/event.service';
import { StorageService } from '../storage/storage.service';
import { StorageKeys, TabKeys } from '../constants/storage-keys';
import { decodeAccessToken, personKey, type DecodedUserData } from './access-token';
import { ExpiredSession } from './expired-session';

/** With it a call is carried on for its own session, whoever is signed in by then. */
export interface CallSession {
  baseUrl: string;
  refreshToken: string | undefined;
}

/** Who is signed in, and at which servers. Restored from the device without asking anyone. */
export class SessionState {
  protected readonly storage = inject(StorageService);
  protected readonly http = inject(HttpClient);
  protected readonly events = inject(EventService);
  /** For services that need the session themselves, and so can't be there before it. */
  protected readonly injector = inject(Injector);
  protected readonly expiredSession = inject(ExpiredSession);
  /** What whoever has just signed in was doing when their former session ended. They are led back to it, once. */
  protected interrupted: ReturnType<ExpiredSession['restore']>;

  baseUrl = this.storage.localGet(StorageKeys.BASE_URL, false) ?? '';
  agBaseUrl = this.storage.localGet(StorageKeys.AG_BASE_URL, false) ?? '';
  repBaseUrl = this.storage.localGet(StorageKeys.REPORTS_BASE_URL, false) ?? '';

  private readonly wasLoggedIn = this.storage.localGet<boolean>(StorageKeys.LOGGED_IN) === true;
  /** Without a readable token the pages wouldn't know whose data to show, and would take it for none. */
  readonly loggedIn = signal(this.wasLoggedIn && !!this.getDecodedUserData());
  /**
   * Without a server or a readable token there is no session, whatever else is stored, and the start signs out.
   * Somebody who is getting back into a locked account needs neither, and would lose their proof by that.
   */
  protected readonly isBroken = this.wasLoggedIn
    ? !this.baseUrl || !this.loggedIn()
    : !this.baseUrl && !this.storage.localGet(StorageKeys.ANON_PM_TOKEN, false);
  /** The token at hand may also be that of somebody who can't sign in. */
  readonly loggedUser = signal(
    this.loggedIn() && this.baseUrl ? this.getDecodedUserData() : undefined,
  );
  private sessionId = this.storage.localGet(StorageKeys.SESSION_ID, false);

  /** Also one that another tab has begun since this one started. */
  get hasStoredSession() {
    return (
      this.storage.localGet<boolean>(StorageKeys.LOGGED_IN) === true &&
      !!this.storage.localGet(StorageKeys.BASE_URL, false) &&
      !!this.getDecodedUserData()
    );
  }

  /** Whether nobody has signed out or in elsewhere since this tab began to show the person. */
  get isInForce() {
    return (
      this.sessionId === this.storage.localGet(StorageKeys.SESSION_ID, false) &&
      keyOf(this.loggedUser()) === keyOf(this.getDecodedUserData())
    );
  }

  /** Whether the server has ended the person's session, as another tab has found. */
  get hasExpired() {
    return this.storage.localGet(StorageKeys.LAPSED_PERSON, false) === this.shownPerson;
  }

  /** Whose pages this tab shows, whatever the other tabs have done since. */
  protected get shownPerson() {
    return this.atServer(keyOf(this.loggedUser()));
  }

  /** That of the session, or else of somebody who can't sign in and is on their way in this tab. */
  getJwtToken() {
    const isSignedIn = this.storage.localGet<boolean>(StorageKeys.LOGGED_IN) === true;
    const ofVisit = isSignedIn
      ? undefined
      : this.storage.localGet(StorageKeys.ANON_PM_TOKEN, false);
    return ofVisit ?? this.storage.localGet(StorageKeys.ACCESS_TOKEN, false);
  }

  getRefreshToken() {
    return this.storage.localGet(StorageKeys.REFRESH_TOKEN, false);
  }

  /** The person's push token, which calls that change something carry as `fireBaseToken`. */
  getFirebaseToken() {
    return this.storage.localGet(StorageKeys.FIREBASE_TOKEN, false);
  }

  getDecodedUserData() {
    return decodeAccessToken(this.getJwtToken());
  }

  /** Whose token that is, as the servers' paths name people. */
  get account() {
    const user = this.getDecodedUserData();
    return { domain: user?.UserPrimaryDomain ?? '', userId: user?.UserId ?? '' };
  }

  getAnonUserTokenData(token: string) {
    return decodeAccessToken(token);
  }

  /** Empty while nobody is signed in. */
  get domainUserId() {
    return keyOf(this.getDecodedUserData());
  }

  /** Where the person's own main menu is kept. */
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

  /** A person's first token begins their session. Further ones, as after an enrollment, go on with it. */
  protected storeAccessToken(token: string) {
    const person = keyOf(decodeAccessToken(token));
    const goesOn = this.hasStoredSession && this.domainUserId === person;
    if (!goesOn) this.storage.beginSession();
    this.storage.localSet(StorageKeys.ACCESS_TOKEN, token);
    this.storage.localRemove(StorageKeys.LAPSED_PERSON);
    if (!goesOn) this.enter(person);
  }

  /** Makes this tab part of the stored session. */
  protected enter(person: string) {
    this.sessionId = this.storage.localGet(StorageKeys.SESSION_ID, false);
    this.interrupted = this.expiredSession.restore(this.atServer(person));
  }

  /** Another server has other people. */
  protected atServer(person: string) {
    return `${this.storage.localGet(StorageKeys.BASE_URL, false)} ${person}`;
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

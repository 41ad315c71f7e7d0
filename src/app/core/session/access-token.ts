/** What an access token says of its person. */
export interface DecodedUserData {
  UserId: string;
  UserPrimaryDomain: string;
  UserEmail?: string;
  UserGUID?: string;
  UserName?: string;
  /** The single-sign-on token. */
  SSO?: string;
  OIDC_cookie?: string;
  OIDC_session?: string;
  OIDC_id_token?: string;
}

/** The payload of a token, unverified: the server checks it. Undefined for what is no token. */
export function decodeAccessToken(token: string | undefined) {
  try {
    const payload = (token ?? '').split('.')[1].replace(/-/g, '+').replace(/_/g, '/');
    const bytes = Uint8Array.from(atob(payload), (letter) => letter.charCodeAt(0));
    const data: unknown = JSON.parse(new TextDecoder().decode(bytes));
    return typeof data === 'object' && data ? (data as DecodedUserData) : undefined;
  } catch {
    return undefined;
  }
}

/** Names a person in keys: domain and user id in lower case, joined by a slash. */
export function personKey(domain = '', userId = '') {
  return `${domain}/${userId}`.toLowerCase();
}

export function isSamePerson(one: DecodedUserData, other: DecodedUserData) {
  return (
    personKey(one.UserPrimaryDomain, one.UserId) ===
    personKey(other.UserPrimaryDomain, other.UserId)
  );
}

/** User data that an access token contains. */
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

/**
 * Decodes the payload of an access token. Doesn't check the signature, because the server does
 * that. Returns undefined if the token can't be read.
 */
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

/** Returns the key of a user: domain and user ID in lower case, joined by a slash. */
export function personKey(domain = '', userId = '') {
  return `${domain}/${userId}`.toLowerCase();
}

export function isSamePerson(one: DecodedUserData, other: DecodedUserData) {
  return (
    personKey(one.UserPrimaryDomain, one.UserId) ===
    personKey(other.UserPrimaryDomain, other.UserId)
  );
}

import type { IncomingHttpHeaders } from 'node:http';
import { findPerson } from './data/people.ts';
import type { Person } from './data/person.ts';
import { state } from './state.ts';

type Kind = 'access' | 'refresh' | 'mfa';

/** Tokens with a lower number than this one have expired. */
const firstValid = state((): Record<Kind, number> => ({ access: 0, refresh: 0, mfa: 0 }));
const made = state(() => ({ count: 0 }));

/** Expires all tokens of this kind that exist so far. */
export function expire(kind: Kind) {
  firstValid()[kind] = made().count;
}

/**
 * Returns an access token. The token contains the user's data, so that users stay signed in if the
 * stand-in restarts.
 */
export function accessTokenOf({ userId, domain, email, guid, displayName }: Person) {
  return tokenOf({
    kind: 'access',
    UserId: userId,
    UserPrimaryDomain: domain,
    UserEmail: email,
    UserGUID: guid,
    UserName: displayName,
    SSO: ssoTokenOf(userId),
    OIDC_cookie: `cookie-${userId}`,
    OIDC_session: `session-${userId}`,
    OIDC_id_token: `id-${userId}`,
  });
}

/** Returns a token with characters that can appear encoded or unencoded in an address. */
const ssoTokenOf = (userId: string) => `sso-${userId}/1=`;

export function personOfSsoToken(token: unknown) {
  return findPerson(/^sso-(.+)\/1=$/.exec(String(token))?.[1]);
}

/**
 * Returns the token of a user who has entered their name, but not verified their identity. The main
 * server doesn't accept it.
 */
export function anonTokenOf({ userId, domain }: Person) {
  return tokenOf({ kind: 'anon', UserId: userId, UserPrimaryDomain: domain });
}

export function refreshTokenOf({ userId }: Person) {
  return tokenOf({ kind: 'refresh', UserId: userId });
}

/** Returns the owner of a token, or undefined if the token is invalid or expired. */
export function personOf(token: unknown, kind: Kind | 'anon') {
  const data = payloadOf(token);
  const isValid = data?.kind === kind && (kind === 'anon' || data.number >= firstValid()[kind]);
  return isValid ? findPerson(data.UserId) : undefined;
}

export function userOf(headers: IncomingHttpHeaders) {
  return personOf(headers.authorization?.replace(/^Bearer /, ''), 'access')?.userId ?? '';
}

/** Returns whether an MFA session is still valid. `number` is the session's serial number. */
export function isMfaSessionValid(number: number) {
  return number >= firstValid().mfa;
}

export function nextNumber() {
  return made().count++;
}

function tokenOf(data: { kind: string; UserId: string } & Record<string, unknown>) {
  const part = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');
  return `${part({ alg: 'none' })}.${part({ ...data, number: nextNumber() })}.unsigned`;
}

function payloadOf(token: unknown) {
  try {
    const payload = Buffer.from(String(token).split('.')[1], 'base64url').toString();
    return JSON.parse(payload) as { kind: string; UserId: string; number: number };
  } catch {
    return undefined;
  }
}

import type { IncomingHttpHeaders } from 'node:http';
import { findPerson } from './data/people.ts';
import type { Person } from './data/person.ts';
import { state } from './state.ts';

type Kind = 'access' | 'refresh' | 'mfa';

/** Tokens made before this number of their kind no longer work. */
const firstValid = state((): Record<Kind, number> => ({ access: 0, refresh: 0, mfa: 0 }));
const made = state(() => ({ count: 0 }));

/** All tokens of a kind that were handed out so far stop working. */
export function expire(kind: Kind) {
  firstValid()[kind] = made().count;
}

/** A token says itself whose it is, so that a restart of the stand-in signs nobody out. */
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

/** With letters that an address may or may not encode. */
const ssoTokenOf = (userId: string) => `sso-${userId}/1=`;

export function personOfSsoToken(token: unknown) {
  return findPerson(/^sso-(.+)\/1=$/.exec(String(token))?.[1]);
}

/** What somebody gets who has only said who they are: it opens nothing at the main server. */
export function anonTokenOf({ userId, domain }: Person) {
  return tokenOf({ kind: 'anon', UserId: userId, UserPrimaryDomain: domain });
}

export function refreshTokenOf({ userId }: Person) {
  return tokenOf({ kind: 'refresh', UserId: userId });
}

/** Whose token this is, if it still works. */
export function personOf(token: unknown, kind: Kind | 'anon') {
  const data = payloadOf(token);
  const isValid = data?.kind === kind && (kind === 'anon' || data.number >= firstValid()[kind]);
  return isValid ? findPerson(data.UserId) : undefined;
}

export function userOf(headers: IncomingHttpHeaders) {
  return personOf(headers.authorization?.replace(/^Bearer /, ''), 'access')?.userId ?? '';
}

/** Whether a session of proof that was opened when `number` tokens had been made still works. */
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

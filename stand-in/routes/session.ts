/*
 * Signs users in, renews their access tokens and tells the application which menu entries a user
 * may open. The token route takes either a name and password or a refresh token, and the other
 * session routes work with the `userId` of the call. Menu rights and extra sign-in checks both
 * come from the person's record, so the two routes that report `isMFARequired` agree.
 */
import type { AuthService, Tokens } from '../../src/app/core/session/auth.service.ts';
import { MenuId } from '../../src/app/core/constants/menu-ids.ts';
import { findPerson, knownPerson } from '../data/people.ts';
import { openRoute, route, type ReplyOf } from '../router.ts';
import { accessTokenOf, personOf, refreshTokenOf } from '../tokens.ts';

/** Menu entries that are part of every response, even if the request doesn't list them. */
const alwaysAnswered = [MenuId.AG3_CAMPAIGN, MenuId.REPORTS_V2, MenuId.APPROVE_ADMIN];

export default [
  openRoute('POST', '/vond/api/token', ({ headers, body }) => {
    // Without an authorization header, `scheme` is undefined, and the call is handled as a renewal
    // below.
    const [scheme, value = ''] = headers.authorization?.split(' ') ?? [];
    if (scheme === 'Basic') {
      const credentials = Buffer.from(value, 'base64').toString('latin1');
      // Only the first colon separates name and password, so the rest is joined again: "ann:a:b"
      // means the password "a:b". An unknown name gives an undefined password, which never equals
      // the joined text, so it gets the same 401 as a wrong password.
      const [name, ...password] = credentials.split(':');
      const person = findPerson(name);
      return person?.password === password.join(':')
        ? ({
            access_token: accessTokenOf(person),
            refresh_token: refreshTokenOf(person),
          } satisfies Tokens)
        : new Response(null, { status: 401 });
    }
    // A renewal returns only a new access token, so the client must keep its refresh token.
    const person = personOf((body as { refreshToken?: string }).refreshToken, 'refresh');
    return person
      ? ({ access_token: accessTokenOf(person) } satisfies Partial<Tokens>)
      : Response.json({ Message: 'Refesh token is not valid.' }, { status: 400 });
  }),

  route('POST', '/vond/api/authorizations', ({ userId, body, headers }) => {
    const { menu, entriesWithMfa: entriesWithProof } = knownPerson(userId);
    // Built from the host that the client called, so the addresses below work on whatever port is
    // in use.
    const origin = `http://${headers.host}`;
    // The set drops duplicates, so an entry that is both requested and always answered appears
    // once.
    const ids = new Set([...(body as { menuItems: MenuId[] }).menuItems, ...alwaysAnswered]);
    return {
      authorizationEntries: [...ids].map((id) => ({
        mobileMenuItem: id,
        userIsAuthorized: menu.includes(id),
        alternativeUrl:
          id === MenuId.AG3_CAMPAIGN
            ? `${origin}/agsrv`
            : id === MenuId.REPORTS_V2
              ? `${origin}/repsrv`
              : '',
        isMFARequired: entriesWithProof.includes(id),
      })),
    } satisfies ReplyOf<AuthService['getAuthMenuEntries']>;
  }),

  route(
    'GET',
    '/vond/api/mfa-password-required/:id',
    ({ params, userId }) =>
      ({
        isMFARequired: knownPerson(userId).entriesWithMfa.includes(Number(params.id) as MenuId),
      }) satisfies ReplyOf<AuthService['getPasswordMFARequiredMenuEntries']>,
  ),

  route(
    'GET',
    '/vond/api/generic/vondVersion',
    () => ({ vondVersion: '11.0.28000' }) satisfies ReplyOf<AuthService['getVondVersion']>,
  ),
  route('POST', '/vond/api/badgecount/refresh', () => ({})),

  // The single sign-on service reads its own token from the address, not from the header.
  openRoute('GET', '/vond/aaapi/sso.svc/GetAllIncompleteAuthsForToken', () => ({ d: [] })),
  openRoute('GET', '/vond/aaapi/sso.svc/logout', () => ({})),
];

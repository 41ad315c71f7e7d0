/*
 * Plays the discovery and login service. Lookups, anonymous tokens and the password login first
 * resolve the body to a person, then wrap the outcome with `reply`. Some refusals are ordinary
 * replies with a `return_code` or a message, others carry an HTTP error status as well, so callers
 * have to look at both.
 */
import type { LoginResult, RdsService } from '../../src/app/core/discovery/rds.service.ts';
import { isLockedOut } from '../data/accounts.ts';
import { findPerson } from '../data/people.ts';
import { personOfLookup, reply, type Lookup } from '../discovery-reply.ts';
import { openRoute, type ReplyOf } from '../router.ts';
import { accessTokenOf, anonTokenOf, refreshTokenOf } from '../tokens.ts';

/**
 * The name must stay in lower case, because `get-domains` lowers the typed name before it
 * compares.
 */
const company = { name: 'harborline', domains: ['HARBOR', 'DOCKS'] };

export default [
  openRoute('POST', '/rds/api/passwordless/check', ({ body }) => {
    const passwordless = personOfLookup(body as Lookup)?.passwordless;
    return reply({
      supported: !!passwordless,
      required: passwordless === 'required',
    }) satisfies ReplyOf<RdsService['checkMFA']>;
  }),

  openRoute('POST', '/rds/api/anon-token', ({ body }) => {
    const person = findPerson((body as { email: string }).email);
    return person
      ? (reply({ access_token: anonTokenOf(person) }) satisfies ReplyOf<
          RdsService['generateAnonToken']
        >)
      : reply(null, 'Unknown user.');
  }),

  openRoute('POST', '/rds/api/password-management/anon-token', ({ body }) => {
    const { lookup, token } = body as { lookup: Lookup; token: string };
    const person = personOfLookup(lookup);
    // In development, a checkbox replaces the captcha, and sends this token.
    return person && token === 'ticked'
      ? reply({ access_token: anonTokenOf(person) } satisfies ReplyOf<RdsService['getAnonKHToken']>)
      : Response.json(reply(null, 'The captcha was not solved.'), { status: 400 });
  }),

  openRoute('POST', '/rds/api/get-domains', ({ body }) => {
    const name = (body as { companyName: string }).companyName.trim().toLowerCase();
    return reply(name === company.name ? company.domains : []) satisfies ReplyOf<
      RdsService['getDomainsByCompanyName']
    >;
  }),

  openRoute('POST', '/rds/api/login', ({ body, headers }) => {
    const { email, auth } = body as { email?: string; auth: string };
    // Only the first colon separates the name from the password. The others belong to the
    // password, so `anna:a:b` gives the name `anna` and, joined again below, the password `a:b`.
    const [name, ...password] = Buffer.from(auth, 'base64').toString('latin1').split(':');
    const person = findPerson(withoutCompany(name));
    // Only an e-mail address gets the answer that nobody is known. Other unknown names fall
    // through to the password check.
    if (!person && email?.includes('@')) {
      const result = { return_code: 2, error_message: 'Nobody is known by this address.' };
      return Response.json(reply<LoginResult>(result, result.error_message), { status: 404 });
    }
    // Also catches an unknown person: the password is then undefined, which never equals the
    // joined string. From here on, `person` is set.
    if (person?.password !== password.join(':')) return reply<LoginResult>({ return_code: 3 });
    // Comes after the password check, so a wrong password for a locked account gives code 3, not
    // 4.
    if (isLockedOut(person.userId)) {
      return reply<LoginResult>({ return_code: 4, error_message: 'Your account is locked.' });
    }
    return reply<LoginResult>({
      return_code: 1,
      access_token: accessTokenOf(person),
      refresh_token: refreshTokenOf(person),
      vond_url: `http://${headers.host}/vond`,
    });
  }),

  openRoute('POST', '/rds/api/notify-sales', () => reply(true)),
  openRoute('GET', '/vond/website', () => 'Harborline, the company that this is played for.'),

  // On real servers, this page signs in the current Windows user. Here, that user is always Anna
  // Reed.
  openRoute('GET', '/vond/AuthenticateUUIWia.aspx', () => {
    const person = findPerson('anna.reed');
    const location = `/login?refreshToken=${person && refreshTokenOf(person)}`;
    return new Response(null, { status: 302, headers: { location } });
  }),
];

/**
 * Removes the company from a user name. Phones store company, domain and user ID as one name, and
 * send it instead of an email address.
 */
function withoutCompany(name: string) {
  // Keeps the last two parts at most: `harborline\HARBOR\anna` becomes `HARBOR\anna`, while
  // `HARBOR\anna` and a plain `anna` stay as they are.
  return name.split('\\').slice(-2).join('\\');
}

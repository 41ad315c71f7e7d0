/*
 * Serves password changes, password resets and account unlocks, for signed-in users and for people
 * who can't sign in. Both groups share connectors(), unlock() and reset(), which ask isVerified()
 * about the flow, person and session token before they do their work. The anonymous routes find
 * the person through the lookup in the body and pass the outcome through wrapped(). Changing a
 * known password goes through mayChange() and change() instead, without a token. Further routes
 * supply the policy rules and evaluate a password against them.
 */
import type {
  ChangePasswordBody,
  ChangePasswordReply,
  SystemsReply,
  ResetReply,
  UnlockReply,
} from '../../src/app/core/api/pm/password-records.ts';
import type { PmService } from '../../src/app/core/api/pm/pm.service.ts';
import type { ConnectorService } from '../../src/app/core/api/users/connector.service.ts';
import { MenuId } from '../../src/app/core/constants/menu-ids.ts';
import { ReturnCode } from '../../src/app/core/constants/return-codes.ts';
import { accountsOf, allSystemConnectorsOf, systemConnectorsOf } from '../data/accounts.ts';
import { evaluate, isRecent, policyName } from '../data/password-policy.ts';
import { findPerson, people } from '../data/people.ts';
import type { Person } from '../data/person.ts';
import { missedRules, setNewPassword, result } from '../data/renewal.ts';
import { personOfLookup, reply, type Lookup } from '../discovery-reply.ts';
import { hasVerifiedSession, isVerified, type MfaFlow } from '../mfa/sessions.ts';
import { openRoute, route, type ReplyOf } from '../router.ts';

const PERSON = '/vond/api/domains/:domain/users/:userId';
const POLICY = '/vond/api/v1/pb/show_pb_rules';

/**
 * The three anonymous routes share this type, but each reads only the lookup, the token and its
 * own nested object. A body therefore needs just the object that belongs to its route.
 */
interface AnonymousBody {
  authSessionToken: string;
  lookup: Lookup;
  unlockAccountDto: { connectorIds: number[] };
  resetPasswordDto: { newPassword: string; connectorIds: number[] };
}

export default [
  route('GET', `${PERSON}/connectors`, ({ params }) =>
    findPerson(params.userId)
      ? ({ response: { systemConnectors: allSystemConnectorsOf(params.userId) } } satisfies ReplyOf<
          ConnectorService['getUserConnectors']
        >)
      : Response.json({ responses: { message: 'No such user.' } }, { status: 500 }),
  ),

  route('GET', `${PERSON}/khconnectors`, ({ params, query }) =>
    connectors('signed in', findPerson(params.userId), query.khAuthSessionId),
  ),
  route('POST', `${PERSON}/khconnectors/unlock-multi`, ({ params, query, body }) => {
    const { connectorIds } = body as { connectorIds: number[] };
    return unlock('signed in', findPerson(params.userId), query.khAuthSessionId, connectorIds);
  }),
  route('POST', `${PERSON}/khconnectors/resetPassword`, ({ params, query, body }) => {
    // The signed-in body spells the field NewPassword, the anonymous one newPassword. Both reach
    // reset() in the same encoding.
    const { NewPassword, connectorIds } = body as { NewPassword: string; connectorIds: number[] };
    const person = findPerson(params.userId);
    return reset('signed in', person, query.khAuthSessionId, connectorIds, NewPassword);
  }),

  openRoute('POST', '/rds/api/password-management/connectors', ({ body }) => {
    const { lookup, authSessionToken } = body as AnonymousBody;
    return wrapped(connectors('anonymous', personOfLookup(lookup), authSessionToken));
  }),
  openRoute('POST', '/rds/api/password-management/unlock', ({ body }) => {
    const { lookup, authSessionToken, unlockAccountDto } = body as AnonymousBody;
    const { connectorIds } = unlockAccountDto;
    return wrapped(unlock('anonymous', personOfLookup(lookup), authSessionToken, connectorIds));
  }),
  openRoute('POST', '/rds/api/password-management/reset', ({ body }) => {
    const { lookup, authSessionToken, resetPasswordDto } = body as AnonymousBody;
    const { connectorIds, newPassword } = resetPasswordDto;
    const person = personOfLookup(lookup);
    return wrapped(reset('anonymous', person, authSessionToken, connectorIds, newPassword));
  }),

  route('GET', `${PERSON}/changepassword/connectors`, ({ params }) =>
    mayChange(findPerson(params.userId)) ? {} : refusal(),
  ),
  route('POST', `${PERSON}/changepassword`, ({ params, body }) =>
    change(findPerson(params.userId), body as ChangePasswordBody),
  ),

  route('GET', '/vond/api/v1/pb/enabled', () => ({})),
  route('GET', `${POLICY}/policyname`, ({ query }) =>
    personWith(query.userGuid) ? policyName : new Response(null, { status: 404 }),
  ),
  route('GET', `${POLICY}/policydetails`, ({ query, userId }) => {
    // The rules are evaluated for the signed-in user. The policy name must be the one that the
    // policyname route returns, otherwise the answer is 404.
    const person = findPerson(userId);
    return person && query.policyName === policyName
      ? ({ pbRuleList: evaluate('', person) } satisfies ReplyOf<PmService['getPolicyDetails']>)
      : new Response(null, { status: 404 });
  }),
  route('POST', `${POLICY}/password_eval`, ({ body }) => {
    const { password, userGuid } = body as { password: string | null; userGuid: string };
    // Here the person comes from the GUID in the body, not from the signed-in user.
    const person = personWith(userGuid);
    return person
      ? ({ pbRulesForEndUserDisplay: evaluate(password ?? '', person) } satisfies ReplyOf<
          PmService['getPasswordViolations']
        >)
      : new Response(null, { status: 404 });
  }),
  route(
    'GET',
    '/vond/api/configurations/getPaswordMasking',
    () => [{ value: true }, { value: true }] satisfies ReplyOf<PmService['getPwdConfigs']>,
  ),
];

function personWith(guid: string | undefined) {
  return people().find((person) => person.guid === guid);
}

function wrapped(result: object) {
  // A refusal from connectors() is already a complete Response and must keep its status 403. Plain
  // results go through reply(). That includes expired sessions in unlock() and reset(), which are
  // reported as data.
  return result instanceof Response ? result : reply(result);
}

function refusal() {
  const Message =
    'Credentials provided do not have required client permissions to perform this action.';
  return Response.json({ Message }, { status: 403 });
}

function connectors(flow: MfaFlow, person: Person | undefined, token = '') {
  // An unknown person and an unverified session get the same refusal.
  if (!person || !isVerified(flow, person, token)) return refusal();
  return {
    response: { allAccountInfo: { systemConnectors: systemConnectorsOf(person.userId) } },
  } satisfies SystemsReply;
}

/**
 * Reports the same failure for each requested account, so the reply has the usual shape. The IDs 3
 * and 5 give two results with INTERNAL_ERROR, and an empty request gives an empty list.
 */
function sessionExpired(connectorIds: number[]) {
  const resultMessage = 'The session has expired.';
  const response = connectorIds.map((id) => result(id, ReturnCode.INTERNAL_ERROR, resultMessage));
  return { response, responseMessage: resultMessage };
}

/**
 * Treats each account on its own, so a failure doesn't undo the others. If 1 can be unlocked and 2
 * is stuck, 1 stays unlocked, 2 gets UNKNOWN_FAILURE, and the message says that not every account
 * could be unlocked.
 */
function unlock(
  flow: MfaFlow,
  person: Person | undefined,
  token = '',
  connectorIds: number[],
): UnlockReply {
  if (!person || !isVerified(flow, person, token)) return sessionExpired(connectorIds);
  const response = connectorIds.map((id) => {
    const account = accountsOf(person.userId).find(({ connectorId }) => connectorId === id);
    // A connector on which the person has no account is reported like a stuck account.
    if (!account || account.isStuck) {
      return result(id, ReturnCode.UNKNOWN_FAILURE, 'This system refuses to unlock the account.');
    }
    // Changes the account object itself. Later replies show the account as unlocked only if
    // accountsOf() returns the same object again.
    account.isLocked = false;
    return result(id, ReturnCode.SUCCESS, 'Unlocked');
  });
  // every() is true for an empty list, so a request without IDs counts as done.
  const isDone = response.every(({ resultCode }) => resultCode === ReturnCode.SUCCESS);
  return { response, responseMessage: isDone ? '' : 'Not every account could be unlocked.' };
}

function reset(
  flow: MfaFlow,
  person: Person | undefined,
  token = '',
  connectorIds: number[],
  password: string,
): ResetReply {
  if (!person || !isVerified(flow, person, token)) return sessionExpired(connectorIds);
  // The password arrives as Base64 of one byte per character, as btoa() produces it. "6Q==" holds
  // the single byte E9, which latin1 reads as "é". Decoding it as UTF-8 would damage such
  // characters.
  return {
    response: setNewPassword(
      person,
      connectorIds,
      Buffer.from(password, 'base64').toString('latin1'),
    ),
  };
}

function change(
  person: Person | undefined,
  { currentPassword, newPasswords }: ChangePasswordBody,
): ChangePasswordReply {
  // mayChange() accepts a missing person, so that case has to be tested separately.
  if (!person || !mayChange(person)) {
    return { resultCode: ReturnCode.INTERNAL_ERROR, resultMessage: 'The session has expired.' };
  }
  if (currentPassword !== person.password) return { resultCode: ReturnCode.BAD_OLD_PW };
  // The first entry supplies the password for all accounts. The other entries contribute only
  // their connector IDs. The list must have at least one entry, and the password is plain text
  // here, unlike in reset().
  const [{ newPassword }] = newPasswords;
  // Tested before the other rules, so that a reused password gets its own code instead of a list
  // of messages.
  if (isRecent(newPassword, person)) return { resultCode: ReturnCode.PASSWORD_IN_HISTORY };
  // An empty list means that no rule was missed. Nothing has been stored up to this point, so each
  // early return leaves the password as it was.
  const resultMessages = missedRules(newPassword, person);
  if (resultMessages.length) return { resultCode: ReturnCode.UNKNOWN_FAILURE, resultMessages };
  const ids = newPasswords.map(({ connectorId }) => connectorId);
  return {
    resultCode: ReturnCode.SUCCESS,
    connectors: setNewPassword(person, ids, newPassword),
    resultMessages,
  };
}

/**
 * Returns whether the user can change their password. If the menu entry requires identity
 * verification, the change requires it too.
 */
function mayChange(person: Person | undefined) {
  // Gives undefined for a missing person, which counts as not asked.
  const isAsked = person?.entriesWithMfa.includes(MenuId.CHANGE_PASSWORD_SELF);
  return !isAsked || hasVerifiedSession('signed in', person);
}

/*
 * Answers the help desk's calls: finding a user, unlocking them, changing or resetting their
 * passwords, clearing their enrollment and reading their activity. Except for the search, each
 * route is built by `about` or `afterVerification`, which look up the person and pass them to an
 * answer function; the latter first demands a verified help desk session. Unlocks and password
 * changes hand their work to `ticket` as a callback, while the other actions take effect at once.
 */
import type { HdService, HelpDeskReply } from '../../src/app/core/api/users/hd.service.ts';
import { JobType } from '../../src/app/core/constants/job-types.ts';
import { ReturnCode } from '../../src/app/core/constants/return-codes.ts';
import { systemConnectorsOf } from '../data/accounts.ts';
import { factorsOf } from '../data/factors.ts';
import { searchPeople } from '../data/people-search.ts';
import { findPerson } from '../data/people.ts';
import type { Person } from '../data/person.ts';
import { missedRules, setNewPasswordOnAll } from '../data/renewal.ts';
import { rowOf } from '../data/user-records.ts';
import { isVerified } from '../mfa/sessions.ts';
import { outbox } from '../outbox.ts';
import { pageOf } from '../paging.ts';
import { route, type Call, type ReplyOf } from '../router.ts';
import { activityOf, readyPasswordsOf } from '../samples/help-desk.ts';
import { ticket } from '../tickets.ts';

const ACTION = '/vond/api/helpdesk-action';

interface TargetBody {
  userId: string;
  authSessionId: string;
  /** Encoded in Base64. */
  newPassword: string;
  email: string;
}

interface Paged {
  pageNumber: number;
}

type Answer = (person: Person, call: Call) => HelpDeskReply;

const done = { returnCode: ReturnCode.SUCCESS };
const sessionExpired = {
  returnCode: ReturnCode.ACCESS_REFUSED,
  message: 'The session has expired.',
};
const unknown = { returnCode: ReturnCode.USER_NOT_FOUND, message: 'There is no such user.' };
const refused = {
  returnCode: ReturnCode.PASSWORD_CHANGE_FAILED,
  message: 'The password was refused: - it is too short - it was used before',
};

/** Returns a route for an action that agents can use for any user. */
function about(path: string, answer: Answer) {
  return route('POST', path, (call) => {
    const person = findPerson((call.body as TargetBody).userId);
    return person ? answer(person, call) : unknown;
  });
}

/**
 * Returns a route for an action that agents can use only after the caller has verified their
 * identity.
 */
function afterVerification(action: string, answer: Answer) {
  return route('POST', `${ACTION}/${action}`, (call) => {
    const { userId, authSessionId } = call.body as TargetBody;
    const person = findPerson(userId);
    // An unknown user gets the same reply as an unverified session, so `answer` can rely on both a
    // person and a finished verification. The flow name must equal the one under which the help
    // desk sessions are opened.
    return person && isVerified('help desk', person, authSessionId)
      ? answer(person, call)
      : sessionExpired;
  });
}

/**
 * Turns each decoded byte into one character, as the counterpart of `btoa` in browsers: the byte
 * 0xE9 becomes "é". Decoding as UTF-8 would garble such a password.
 */
const passwordOf = ({ body }: Call) =>
  Buffer.from((body as TargetBody).newPassword, 'base64').toString('latin1');

export default [
  about(
    '/vond/api/helpdesk-auth/lookup-user',
    ({ guid, email }) =>
      ({ ...done, userGuid: guid, email }) satisfies ReplyOf<HdService['userLookup']>,
  ),
  route('POST', `${ACTION}/user-search`, ({ body, userId }) => {
    if (userId === 'mia.nash') {
      return { responseCode: ReturnCode.ACCESS_DENIED, message: 'You may not search for users.' };
    }
    const { connectorId, searchString, pageNumber } = body as Paged & {
      connectorId: number;
      searchString: string;
    };
    // Pages hold 10 people, and a request without a page number gets the first one.
    const { rows, maxPageNumber } = pageOf(
      searchPeople(connectorId, searchString),
      pageNumber ?? 1,
      10,
    );
    const userList = rows.map((person) => rowOf(person, connectorId));
    return { responseCode: 0, userList, maxPageNumber } satisfies ReplyOf<HdService['searchUsers']>;
  }),

  afterVerification('unlock', (person, call) => {
    const text = `The accounts of ${person.displayName} are unlocked.`;
    return ticket(call, JobType.ASSISTED_UNLOCK_ACCOUNT, text, () => {
      // Copying `isStuck` leaves a stuck account locked after the action and unlocks the others.
      for (const account of person.accounts) account.isLocked = account.isStuck;
      return done;
    });
  }),
  afterVerification('change-password', (person, call) => {
    // Both refusals come before `ticket`, so its callback sets only a password that has met the
    // rules. The missed rules go back as messages.
    const resultMessages = missedRules(passwordOf(call), person);
    if (resultMessages.length) return { returnCode: ReturnCode.UNKNOWN_FAILURE, resultMessages };
    if (person.isPasswordRefused)
      return { ...refused, message: 'No system takes the new password.' };
    const text = `The password of ${person.displayName} is changed.`;
    return ticket(call, JobType.ASSISTED_CHANGE_PASSWORD, text, () => {
      setNewPasswordOnAll(person, passwordOf(call));
      return done;
    });
  }),
  afterVerification(
    'quick-change-password-options',
    () =>
      ({
        ...done,
        allowPersonalPassword: true,
        allowGeneratedPassword: true,
        allowUserIdPassword: false,
        forcePasswordChangeAtNextLoginOption: 2,
      }) satisfies ReplyOf<HdService['quickPasswordResetOptions']>,
  ),
  afterVerification('quick-change-passwords', (person) => ({
    ...done,
    ...readyPasswordsOf(person),
  })),
  afterVerification('quick-change-password', (person, call) => {
    // Sets the password on all accounts and reports the result of each. One nonzero code is enough
    // to make the whole reply a refusal: the codes 0, 0 and 5 give `refused` together with all
    // three results. An empty list counts as a success, because `every` is true for it.
    const reset = () => {
      const connectorResults = setNewPasswordOnAll(person, passwordOf(call));
      const isWhole = connectorResults.every(({ resultCode }) => !resultCode);
      return { ...(isWhole ? done : refused), connectorResults };
    };
    // A reset that meets a refused password or a stuck account runs immediately, without a ticket,
    // so the agent sees the results per connector in this reply.
    if (person.isPasswordRefused || person.accounts.some(({ isStuck }) => isStuck)) return reset();
    const text = `The password of ${person.displayName} is reset.`;
    return ticket(call, JobType.ASSISTED_PASSWORD_RESET, text, reset);
  }),
  afterVerification('unenroll', ({ userId }) => {
    // Overwrites the fields of the object that `factorsOf` returns, so this works only if that is
    // the stored object and not a copy. The map and the array are new on each call, so no two
    // users share them.
    Object.assign(factorsOf(userId), { stored: new Map(), answers: [] });
    return done;
  }),

  about(`${ACTION}/send-enroll-invitation`, ({ displayName }, { body }) => {
    const text = `${displayName}, please enroll for password management.`;
    // The invitation goes to the address in the request, not to the one in the person's record.
    const to = (body as TargetBody).email;
    outbox().push({ to, channel: 'email', code: '', text, at: new Date().toISOString() });
    return done;
  }),
  about(`${ACTION}/get-mapped-ids`, ({ userId, number }) => {
    const accounts = systemConnectorsOf(userId).filter(({ connectorId }) => connectorId !== 9);
    const ids = accounts.map((each) => [each.connectorName, each.systemUserUserId] as const);
    // The made-up payroll ID adds the person's number to 70000, so 12 gives P-70012. Reversing the
    // pairs matters if two accounts share a connector name: the last pair wins in `fromEntries`,
    // which is then the first account.
    return {
      ...done,
      mappedIds: { 'old payroll': `P-${70000 + number}`, ...Object.fromEntries(ids.reverse()) },
    } satisfies ReplyOf<HdService['getAccountMappedIds']>;
  }),
  about(`${ACTION}/audit-log-data`, (person, { body }) => {
    const { startDate, endDate, pageNumber, itemsPerPage } = body as Paged & {
      startDate: string;
      endDate: string;
      itemsPerPage: number;
    };
    // Times are compared as text, which works because ISO dates sort in order of time; both limits
    // must have the same form, down to the minute. Cutting off the seconds makes the end
    // inclusive: an action at 2031-03-05T14:30:59 still matches an end of 2031-03-05T14:30.
    const within = activityOf(person).filter(({ actionOccurred }) => {
      const minute = actionOccurred.slice(0, 16);
      return startDate <= minute && minute <= endDate;
    });
    const { rows: results, maxPageNumber } = pageOf(within, pageNumber, itemsPerPage);
    return { ...done, results, maxPageNumber } satisfies ReplyOf<HdService['getAuditLogData']>;
  }),
];

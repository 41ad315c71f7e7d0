/*
 * Changes when accounts expire, either for one user or for many in a batch, and serves an example
 * file for the batch. The single change checks the user and the date, then hands the change to
 * `lifecycleAction` as a function. The batch applies its rows directly and returns a code for
 * each, so a refused row doesn't stop the others. Both ways end in `setExpiration`, where an
 * undefined date stands for no expiration.
 */
import type { ExpirationRow, LcmService } from '../../src/app/core/api/users/lcm.service.ts';
import { isNeverDate } from '../../src/app/core/formats/dates.ts';
import { JobType } from '../../src/app/core/constants/job-types.ts';
import { RequestKind, RequestType } from '../../src/app/core/constants/request-types.ts';
import { ReturnCode } from '../../src/app/core/constants/return-codes.ts';
import type { ExpirationChange } from '../../src/app/lifecycle/expiration/account-expiration.service.ts';
import { daysFromNow } from '../data/dates.ts';
import { findPerson } from '../data/people.ts';
import { setExpiration } from '../data/person-changes.ts';
import { lifecycleAction } from '../lifecycle-action.ts';
import { openRoute, route, type ReplyOf } from '../router.ts';

const refuse = (Message: string) => Response.json({ Message }, { status: 400 });

/**
 * Returns whether the date is before today. Invalid dates are treated as past ones, so they are
 * refused too.
 */
function isPast(date: string) {
  // An invalid date parses to NaN, and comparisons with NaN are false, so the negation gives true.
  // Writing this as `<` would let such dates pass. `setHours` returns the timestamp of local
  // midnight, so a time earlier today isn't past yet.
  return !(Date.parse(date) >= new Date().setHours(0, 0, 0, 0));
}

function resultOf({ domain, userId, expirationIsoDateTime: text }: ExpirationRow) {
  const person = findPerson(`${domain}/${userId}`);
  if (!person) return ReturnCode.BAD_USERID;
  // A "never" date becomes undefined, which skips the check on the next line.
  const date = isNeverDate(text) ? undefined : text;
  if (date && isPast(date)) return ReturnCode.UNKNOWN_FAILURE;
  // A batch row names no systems, so the date applies to all accounts of the person.
  const systems = person.accounts.map(({ connectorId }) => connectorId);
  setExpiration(person, systems, date);
  return ReturnCode.SUCCESS;
}

export default [
  route('POST', '/vond/api/change-account-expiration/domain/:domain/user/:userId', (call) => {
    const target = findPerson(`${call.params.domain}/${call.params.userId}`);
    const { expirationDate, expires, isAdmin, justification, updateTime, connectorsIds } =
      call.body as ExpirationChange;
    if (!target) return refuse('No such user.');
    if (expires && isPast(expirationDate)) return refuse('The expiration date is in the past.');
    // The same numeric IDs go into the details of the request and into the change, so both cover
    // the same systems.
    const systems = connectorsIds.map(Number);
    const entries = systems.map((connectorId) => ({ connectorId, expires, expirationDate }));
    return lifecycleAction(call, {
      target,
      isDirect: isAdmin,
      jobType: JobType.CHANGE_ACCOUNT_EXPIRATION,
      row: {
        type: RequestType.CHANGE_ACCT_EXPIRATION,
        vondRequestType: RequestKind.ChangeAccountExpiration,
        typeFriendlyName: 'Change Account Expiration',
        justification,
        ...(updateTime && { effectiveDate: updateTime }),
      },
      details: { changes: { connectorsIds: entries } },
      // If `expires` is false, the received date is ignored, which is also why it isn't checked
      // above.
      effect: () => setExpiration(target, systems, expires ? expirationDate : undefined),
    });
  }),

  route('POST', '/vond/api/batch/change-account-expiration', ({ body }) => {
    const { userList } = body as { userList: ExpirationRow[] };
    return {
      responseCode: 0,
      users: userList.map((row) => ({ ...row, resultCode: resultOf(row) })),
      message: '',
    } satisfies ReplyOf<LcmService['batchChangeAccountExpiration']>;
  }),

  // This address is opened by a link, so the request contains no token.
  openRoute('GET', '/vond/templates/batch-expiration-template.csv', () => {
    // No user has this ID. If the example stays in the file, it changes no account.
    const example = `HARBOR,first.last,${daysFromNow(90).slice(0, 10)}T17:00:00`;
    return new Response(`Domain,UserId,Expiration\r\n${example}\r\n`, {
      headers: { 'content-type': 'text/csv', 'content-disposition': 'attachment' },
    });
  }),
];

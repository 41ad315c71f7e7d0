/*
 * Answers three lists of requests for one user: the pending ones, the whole history and the
 * approved ones. `list` builds a route per name, selects requests by the part the user has in
 * them, and sends them through `statusRow`, which turns codes and dates into texts and image
 * names. The requests are read anew on every call, so a decision made in between moves a request
 * from one list to another.
 */
import type { RequestStatusRow } from '../../src/app/core/api/approver/request-record.ts';
import { isNeverDate, toIsoString } from '../../src/app/core/formats/dates.ts';
import { RoutableItemType } from '../../src/app/core/constants/request-types.ts';
import { NO_EXPIRATION } from '../data/dates.ts';
import { findPerson } from '../data/people.ts';
import { allRequests, isPending, Status, type FiledRequest } from '../data/requests.ts';
import { route } from '../router.ts';

/**
 * A status without an entry here is shown as "Cancelled".
 */
const statuses: Partial<Record<number, [text: string, image: string]>> = {
  [Status.IN_PROGRESS]: ['In Process', 'progress-clock.svg'],
  [Status.APPROVED]: ['Approved', 'check-circle.svg'],
  [Status.APPROVED_FUTURE_EXECUTION]: ['Approved, Scheduled', 'check-circle.svg'],
  [Status.DENIED]: ['Denied', 'close-circle.svg'],
};
const types: Partial<Record<number, string>> = {
  [RoutableItemType.privilege]: 'Privilege',
  [RoutableItemType.role]: 'Role',
  [RoutableItemType.group]: 'Group',
};

/**
 * Routes for the status of requests that a user submitted, or that were submitted for that user.
 */
export default [
  list('in-process', isPending),
  list('request-history', () => true),
  list('access-history', ({ row }) => row.status === Status.APPROVED),
];

function list(name: string, isListed: (request: FiledRequest) => boolean) {
  return route('GET', `/vond/api/requests/request-status/${name}`, ({ query }) => {
    const userId = findPerson(`${query.domain}/${query.userId}`)?.userId ?? '';
    // Only the exact text "true" selects by submitter; a missing value selects by target user.
    // Requests without a target user then drop out, because `?.` gives undefined for them.
    const role = query.submitter === 'true' ? 'submittingUser' : 'targetUser';
    // The order follows the remainder of the ID, so clients can't rely on sorted rows: 1001 to
    // 1004 come out as 1002, 1003, 1001, 1004. `filter` and `map` create new arrays, so sorting
    // leaves the shared list alone.
    return allRequests()
      .filter((request) => isListed(request) && request.row[role]?.userId === userId)
      .map(statusRow)
      .sort((one, other) => (one.requestId % 3) - (other.requestId % 3));
  });
}

function statusRow({ row }: FiledRequest): RequestStatusRow {
  const [statusDisplayText, statusImageFile] = statuses[row.status ?? 0] ?? [
    'Cancelled',
    'cancel.svg',
  ];
  // Undefined here means that the account never expires. The reply then carries `NO_EXPIRATION` as
  // the date and "Never" as the text.
  const expiration = withOffset(row.accountExpirationDate);
  const submitDate = withOffset(row.submitDate);
  return {
    requestId: row.id,
    objectName: row.name || row.typeFriendlyName,
    actionDisplayText: row.typeFriendlyName,
    actionImageFile: /^(Remove|Delete|Disable)/.test(row.typeFriendlyName)
      ? 'minus-circle-outline.svg'
      : 'plus-circle-outline.svg',
    statusDisplayText,
    statusImageFile,
    typeText: types[row.itemType] ?? 'User Identity',
    submitDate,
    effectiveDate: withOffset(row.effectiveDate) ?? submitDate,
    acctExpirationDate: expiration ?? NO_EXPIRATION,
    acctExpirationDateText: expiration ?? 'Never',
    targetDomain: row.targetUser?.domain,
    targetUser: row.targetUser?.userId,
    description: row.description,
    topLevelResource: row.itemType === RoutableItemType.privilege ? 'Harbor Systems' : '',
  };
}

/**
 * Returns the date with its time zone offset, or undefined if it means "never". Invalid dates are
 * returned unchanged.
 */
function withOffset(date: string | undefined) {
  // Dates that mean "never" have to be caught first, or they would be formatted like real dates
  // below.
  if (!date || isNeverDate(date)) return undefined;
  return Number.isNaN(Date.parse(date)) ? date : toIsoString(new Date(date));
}

/*
 * Plays the queue in which approvers decide on requests. The list route filters, sorts and pages
 * the work items of the user, and the `about` routes return details of one item by its request and
 * privilege ID. The decision routes find an item, check that the user may decide, and remove it
 * once the decision is final, after which it can't be decided again. Admin mode is refused with
 * 403 to users who aren't workflow admins.
 */
import type { ApproverService } from '../../src/app/core/api/approver/approver.service.ts';
import type { DecisionBody } from '../../src/app/core/api/approver/request-decisions.ts';
import type {
  FulfilmentRequest,
  RequestUser,
} from '../../src/app/core/api/approver/request-record.ts';
import { knownPerson } from '../data/people.ts';
import { isFound } from '../data/requests.ts';
import { findWorkItem, removeWorkItem, workItemsOf, type WorkItem } from '../data/work-items.ts';
import { pageOf } from '../paging.ts';
import { route, type Call, type ReplyOf } from '../router.ts';

const API = '/vond/api';
/**
 * Decisions that take an item off the queue. Another decision is also answered with code 0, but
 * the item stays.
 */
const final = ['done', 'approve', 'reject', 'cancel'];

/** Routes for the work queue. */
export default [
  route('GET', `${API}/v2/requests/distinctgrantorrequests`, ({ userId, query }) => {
    const isAdminMode = query.adminMode === 'true';
    if (isAdminMode && !knownPerson(userId).isWorkflowAdmin) return forbidden();
    const rows = workItemsOf(userId, isAdminMode).map(({ row }) => row);
    // `found` ignores the chosen request type, and `listed` applies it. Both are needed, because
    // the reply counts them separately.
    const found = rows.filter((row) => matches(row, query)).sort(latestFirst);
    const listed = found.filter(
      ({ vondRequestType }) => !query.requestType || vondRequestType === query.requestType,
    );
    // Reverses in place. `filter` returned a new array, so `found` keeps its order.
    if (query.sortBy === 'Oldest') listed.reverse();
    const { rows: allRequests, maxPageNumber } = pageOf(
      listed,
      query.pageNumber,
      query.itemsPerPage,
    );
    // The users come from all listed rows, not just from this page. The categories come from
    // `found`, so choosing one type doesn't empty the counts of the others. With 5 rows found and
    // 2 of the chosen type, `uniqueCount` is 5 and `requestCount` is 2.
    return {
      allRequests,
      distinctRequests: [
        { type: 0, items: idsOf(listed.map(({ submittingUser }) => submittingUser)) },
        { type: 5, items: idsOf(listed.map(({ targetUser }) => targetUser)) },
        { type: 1, requestTypeItems: categoriesOf(found) },
      ],
      requestCount: listed.length,
      uniqueCount: found.length,
      maxPageNumber,
    } satisfies ReplyOf<ApproverService['getDistinctGrantsRequests']>;
  }),

  about<'getGrantorSummary'>('requests/grantor-list', (item) => ({
    grantors: (item?.grantors ?? []).map((userId, at) => {
      // The position in `grantors` is the order of approval shown to the user, counted from 1.
      const person = knownPerson(userId);
      return {
        routeOrder: at + 1,
        grantorDisplayName: person.displayName,
        grantorDomain: person.domain,
        grantorUserId: person.userId,
        grantorEmail: person.email,
        grantorTitle: person.title,
        grantorManager: 'N/A',
        status: 'Pending',
        statusImageFileName: 'Img/clock-outline.svg',
        startDate: item!.row.approvalDate,
      };
    }),
  })),
  about<'getGrantorRequestOption'>('grantor-request/options', (item) => item?.options),
  about<'getGrantorRecipientOption'>('recipient-request/options', (item) => item?.options),
  about<'getGrantorRequestOptionForNormalAndVirtual'>(
    'grantor-request/normal-or-virtual-data',
    (item) => item?.account,
  ),
  about<'getGrantorAssetSummary'>('requests/asset-tracking-data', (item) => item?.asset),

  decisions('grantor-request', ({ requestId, PrivilegeId }) =>
    findWorkItem(requestId, PrivilegeId),
  ),
  // Requests of recipients contain no privilege ID, so the item is found by its type.
  decisions('recipient-request', ({ requestId }, userId) =>
    workItemsOf(userId, true).find(
      ({ row }) => row.requestId === requestId && row.vondRequestType === 'recipientitems',
    ),
  ),
];

/**
 * Returns a route for data of the work item in the query. Without such an item, `answer` receives
 * undefined.
 */
function about<Name extends keyof ApproverService>(
  path: string,
  answer: (item: WorkItem | undefined) => ReplyOf<ApproverService[Name]> | undefined,
) {
  return route('GET', `${API}/${path}`, ({ userId, query }) =>
    query.adminMode === 'true' && !knownPerson(userId).isWorkflowAdmin
      ? forbidden()
      : answer(findWorkItem(query.requestId, query.privilegeId)),
  );
}

/**
 * Returns a route that decides on one item. The two kinds of request differ only in how `find`
 * gets from the body to the item.
 */
function decisions(
  path: string,
  find: (body: DecisionBody, userId: string) => WorkItem | undefined,
) {
  return route('POST', `${API}/${path}/requestdecision`, ({ userId, ...call }) => {
    const body = call.body as DecisionBody;
    const { isWorkflowAdmin } = knownPerson(userId);
    if (body.adminMode && !isWorkflowAdmin) return forbidden();
    const item = find(body, userId);
    // Also the answer to a second final decision, because the first one removed the item.
    if (!item) return { responseCode: -1, message: 'This item was already taken care of.' };
    // `find` doesn't settle who may decide: the search for recipient items passes true for admin
    // mode, whoever asks. So others than admins must be among the grantors of the item.
    if (!isWorkflowAdmin && !item.grantors.includes(userId)) return forbidden();
    if (final.includes(body.decision)) removeWorkItem(item);
    return { responseCode: 0 };
  });
}

function forbidden() {
  return new Response(null, { status: 403 });
}

function matches(row: FulfilmentRequest, query: Call['query']) {
  const { requestId, name, actionDisplayText, submittingUser, targetUser } = row;
  const words = [requestId, name, actionDisplayText];
  // A missing date gives NaN, and comparisons with NaN are false. Such a row is dropped as soon as
  // `from` or `to` is set, but stays in the list without them.
  const submitted = Date.parse(row.submitDate ?? '');
  return (
    isFound(query.searchInput, words, [submittingUser, targetUser]) &&
    (query.onlyFlagged !== 'true' || row.isFlagged) &&
    (!query.from || submitted >= timeOf(query.from, '00:00')) &&
    (!query.to || submitted <= timeOf(query.to, '23:59:59'))
  );
}

/**
 * Returns the timestamp of a date. For a date without a time, uses `time` in the local time zone.
 */
function timeOf(date: string, time: string) {
  // JavaScript reads a date alone as UTC, but a date with a time and no zone as local time. A date
  // alone has 10 characters. With `23:59:59`, the last day of a range is included.
  return Date.parse(date.length === 10 ? `${date}T${time}` : date);
}

function latestFirst(one: FulfilmentRequest, other: FulfilmentRequest) {
  // A positive result puts `other` first, so later dates come before earlier ones.
  return Date.parse(other.submitDate ?? '') - Date.parse(one.submitDate ?? '');
}

function idsOf(users: (RequestUser | undefined)[]) {
  // Rows without a user add nothing, and a user of several rows is listed once, at the first
  // position.
  return [...new Set(users.flatMap((user) => user?.userId ?? []))];
}

function categoriesOf(rows: FulfilmentRequest[]) {
  const groups = Map.groupBy(rows, ({ vondRequestType }) => vondRequestType);
  // A group has at least one row, so `row` exists. The first row provides the name for the whole
  // group.
  return [...groups].map(([requestTypeId, { length: count, 0: row }]) => ({
    requestTypeId,
    requestTypeName: row.requestTypeFriendlyName ?? '',
    count,
  }));
}

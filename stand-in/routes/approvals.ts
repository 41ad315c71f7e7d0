/*
 * Serves the inbox of an approver: it counts and lists requests, marks them as read or flagged,
 * and takes decisions on one or several of them. A decision is first checked with `refusalOf`. If
 * nothing is refused, `decide` is passed to `ticket` as a function instead of being called
 * directly. The routes for request sections and request status are added to the same exported
 * list.
 */
import type { ApproverService } from '../../src/app/core/api/approver/approver.service.ts';
import type { DecisionBody } from '../../src/app/core/api/approver/request-decisions.ts';
import type { ApproverRequest } from '../../src/app/core/api/approver/request-record.ts';
import type { ActionReply } from '../../src/app/core/http/outcome.ts';
import { JobType } from '../../src/app/core/constants/job-types.ts';
import { RequestKind } from '../../src/app/core/constants/request-types.ts';
import { knownPerson } from '../data/people.ts';
import { decide, findRequest, inboxOf, isFound, refusalOf } from '../data/requests.ts';
import { findWorkItem, markWorkItem } from '../data/work-items.ts';
import { pageOf } from '../paging.ts';
import { route, type Call, type ReplyOf } from '../router.ts';
import { ticket } from '../tickets.ts';
import requestSections from './request-sections.ts';
import requestStatus from './request-status.ts';

const API = '/vond/api';

interface ListQuery {
  itemsPerPage: number;
  /** Starts at 1. Use 0 for all pages. */
  pageNumber: number;
  searchInput: string;
  sortAsc: boolean;
  type: number | null;
  itemType: number | null;
  flaggedOnly: boolean;
  asAdmin: boolean;
  fromDateTime?: string;
  toDateTime?: string;
}

export default [
  route('GET', `${API}/approver/requests-count`, ({ userId }) => inboxOf(userId).length),

  route('POST', `${API}/approver/requests`, ({ userId, body }) => {
    const query = body as ListQuery;
    // Filters in two steps, because the counts per category come from `found`. If the user selects
    // one category, the others keep their counts, while `totalCount` and the pages cover only the
    // selected one.
    const found = inboxOf(userId, query.asAdmin).filter((request) => matches(request, query));
    const rows = found.filter(
      ({ type, itemType }) =>
        (query.type === null || query.type === type) &&
        (query.itemType === null || query.itemType === itemType),
    );
    // The rows are reversed, not sorted, so the result depends on the order of `inboxOf`.
    // Reversing in place doesn't affect `found`, because `filter` returned a new array.
    if (query.sortAsc) rows.reverse();
    return {
      requests: pageOf(rows, query.pageNumber, query.itemsPerPage).rows,
      totalCount: rows.length,
      typeCount: categoriesOf(found),
    } satisfies ReplyOf<ApproverService['getDistinctRequestsV2']>;
  }),

  route(
    'GET',
    `${API}/configurations/approver`,
    ({ userId }) =>
      ({
        settings: {
          isApproveJustificationRequired: 'False',
          isDenyJustificationRequired: 'True',
          isGrantorCommentRequired: 'False',
          isRecipientCommentRequired: 'False',
          isWorkflowAdminCancelCommentRequired: 'True',
          isWorkflowAdminSkipCommentRequired: 'False',
          allowDurationChange: 'True',
          allowGrantorReject: 'True',
          allowGrantorRejectForWorkflowAdmin: 'False',
          userIsWorkflowAdmin: knownPerson(userId).isWorkflowAdmin ? 'True' : 'False',
        },
      }) satisfies ReplyOf<ApproverService['getConfiguration']>,
  ),

  route('POST', `${API}/request-status/:status/:id`, ({ params: { status, id }, body }) => {
    const { vondRequestType: kind, privilegeId } = body as Partial<ApproverRequest>;
    // These two kinds are work items, which are looked up by the ID together with the privilege
    // ID. Other kinds are looked up as requests.
    if (kind === RequestKind.Grantor || kind === RequestKind.Recipient) {
      return markWorkItem(findWorkItem(id, privilegeId), status);
    }
    const request = findRequest(id)?.row;
    if (!request) return new Response(null, { status: 404 });
    // A status that ends in "read" changes the read mark: "read" sets it and "unread" clears it.
    // Any other status changes the flag, which is set only by "flag".
    if (status.endsWith('read')) request.read = status === 'read';
    else request.flagged = status === 'flag';
    return {};
  }),

  route('POST', `${API}/bramble/requests/multi-requestdecision`, (call) => {
    const { requestIds, ...decision } = call.body as DecisionBody & { requestIds: number[] };
    // This is a function because it runs at one of two moments: immediately if at least one
    // decision is refused, or otherwise as the effect of the ticket. The code is 0 for a decision
    // that was made and -1 for one that wasn't.
    const decideAll = () =>
      requestIds.map((requestId) => ({
        requestId,
        responseCode: decide(requestId, call.userId, decision) ? 0 : -1,
      }));
    // A response with a ticket can't list refused decisions.
    if (requestIds.some((id) => refusalOf(id, call.userId, decision))) return decideAll();
    const text = 'Your decisions were saved.';
    return ticket(call, JobType.MULTI_APPROVE_REQUEST_DECISION, text, decideAll) satisfies ReplyOf<
      ApproverService['performMultipleActionRequests']
    >;
  }),

  route('POST', `${API}/bramble/requests/:id/requestdecision`, (call) =>
    decideOne(call, Number(call.params.id)),
  ),

  route(
    'GET',
    `${API}/requests/group-provision-options`,
    ({ query }) =>
      ({
        canOverrideGroupName: !!findRequest(query.requestId)?.details.canOverrideGroupName,
      }) satisfies ReplyOf<ApproverService['groupProvisionOptions']>,
  ),

  ...requestSections,
  ...requestStatus,
];

/**
 * Applies the text search, the flag filter and the date range, whose bounds are inclusive. A
 * missing bound excludes nothing. The category filters stay with the caller, which needs the
 * result without them for its counts.
 */
function matches(request: ApproverRequest, query: ListQuery) {
  const { id, name, typeFriendlyName, submittingUser, targetUser, targetGroup } = request;
  const words = [id, name, typeFriendlyName, targetGroup?.groupName];
  // Without a submit date this is NaN, which fails both comparisons. Such a request drops out as
  // soon as one of the bounds is set.
  const submitted = Date.parse(request.submitDate ?? '');
  return (
    isFound(query.searchInput, words, [submittingUser, targetUser]) &&
    (!query.flaggedOnly || request.flagged) &&
    (!query.fromDateTime || submitted >= Date.parse(query.fromDateTime)) &&
    (!query.toDateTime || submitted <= Date.parse(query.toDateTime))
  );
}

/**
 * Counts the requests for each pair of type and item type, in the order in which the pairs first
 * occur. For example, requests with the pairs 1/2, 3/2 and 1/2 give two entries with the counts 2
 * and 1.
 */
function categoriesOf(requests: ApproverRequest[]) {
  const groups = Map.groupBy(requests, ({ type, itemType }) => `${type}/${itemType}`);
  return [...groups.values()].map((found) => {
    // A group has at least one request, so `found[0]` exists. It supplies the name for the whole
    // group.
    const { type, itemType, typeFriendlyName } = found[0];
    return { type, itemType, friendlyTypeName: typeFriendlyName, count: found.length };
  });
}

function decideOne(
  call: Pick<Call, 'userId' | 'query' | 'body'>,
  id: number,
): ActionReply | Response {
  // This check must come first, because the `!` after `findRequest` below relies on unknown IDs
  // having been refused here.
  const refusal = refusalOf(id, call.userId, call.body as DecisionBody);
  // A refusal with a `status` becomes an empty HTTP response with that status. Any other refusal
  // is itself the reply.
  if (refusal) return 'status' in refusal ? new Response(null, refusal) : refusal;

  // The code next to the ticket ID is normally 0, but some servers send an error code there.
  const { row, codeWithTicket: codeBesideTicket = 0 } = findRequest(id)!;
  const title = `${row.typeFriendlyName} ${row.name ?? ''}`.trim();
  const text = `Your decision on "${title}" was carried out.`;
  const reply = ticket(call, JobType.APPROVE_REQUEST_DECISION, text, () => {
    decide(id, call.userId, call.body as DecisionBody);
  });
  // The reply is spread last, so a response code from `ticket` would replace this one.
  return { responseCode: codeBesideTicket, ...reply };
}

import type { ApproverRequest } from '../../src/app/core/api/approver/request-record.ts';
import { JobType } from '../../src/app/core/vocabulary/job-types.ts';
import { findPerson } from '../data/people.ts';
import { findRequest, pendingOf, settle } from '../data/requests.ts';
import { route, type Call } from '../router.ts';
import { ticket } from '../tickets.ts';

const API = '/vond/api';

interface ListQuery {
  itemsPerPage: number;
  /** From 1; 0 is all pages. */
  pageNumber: number;
  searchInput: string;
  sortAsc: boolean;
  type: number | null;
  itemType: number | null;
  flaggedOnly: boolean;
  fromDateTime?: string;
  toDateTime?: string;
}

export default [
  route('GET', `${API}/approver/requests-count`, ({ userId }) => pendingOf(userId).length),

  route('POST', `${API}/approver/requests`, ({ userId, body }) => {
    const query = body as ListQuery;
    const found = pendingOf(userId).filter((request) => matches(request, query));
    const rows = found.filter(
      ({ type, itemType }) =>
        (query.type === null || query.type === type) &&
        (query.itemType === null || query.itemType === itemType),
    );
    if (query.sortAsc) rows.reverse();
    const start = (query.pageNumber - 1) * query.itemsPerPage;
    return {
      requests: query.pageNumber ? rows.slice(start, start + query.itemsPerPage) : rows,
      totalCount: rows.length,
      typeCount: categoriesOf(found),
    };
  }),

  route('GET', `${API}/configurations/approver`, ({ userId }) => ({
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
      userIsWorkflowAdmin: findPerson(userId)?.isWorkflowAdmin ? 'True' : 'False',
    },
  })),

  route('POST', `${API}/request-status/:status/:id`, ({ params }) => {
    const request = findRequest(params.id);
    if (!request) return new Response(null, { status: 404 });
    const { status } = params;
    if (status.endsWith('read')) request.read = status === 'read';
    else request.flagged = status === 'flag';
    return {};
  }),

  route('POST', `${API}/bramble/requests/multi-requestdecision`, (call) => {
    const { requestIds, decision } = call.body as { requestIds: number[]; decision: string };
    return ticket(
      call,
      JobType.MULTI_APPROVE_REQUEST_DECISION,
      'Your decisions were saved.',
      () => {
        const replies = requestIds.map((requestId) => {
          const isOpen = findRequest(requestId) && ![1016, 1017, 1019].includes(requestId);
          return { requestId, responseCode: isOpen ? 0 : -1 };
        });
        apply(
          decision,
          replies.filter(({ responseCode }) => !responseCode).map(({ requestId }) => requestId),
        );
        return replies;
      },
    );
  }),

  route('POST', `${API}/bramble/requests/:id/requestdecision`, (call) =>
    decide(call, Number(call.params.id)),
  ),

  route('GET', `${API}/requests/group-provision-options`, ({ query }) => ({
    canOverrideGroupName: query.requestId === '1003',
  })),

  route('GET', `${API}/v1/requests/:id`, ({ params }) => {
    const request = findRequest(params.id);
    return request ?? new Response(null, { status: 404 });
  }),

  route('GET', `${API}/bramble/requests/:id/workflow/routes`, ({ params }) => ({
    workflowItems: (params.id === '1001'
      ? ['otto.quinn', 'nora.park', 'olga.park']
      : ['nora.park']
    ).map((userId, index) => {
      const { domain, displayName, email, title, department, manager } = findPerson(userId)!;
      return {
        routeOrder: index + 1,
        approverUserId: `${domain}\\${userId}`,
        approverDisplayName: displayName,
        approverEmail: email,
        approverTitle: title,
        approverDept: department,
        approverManager: manager,
      };
    }),
  })),

  route('GET', `${API}/requests/sodconflicts/request/:id`, ({ params }) => ({
    Message: 'Success',
    PrivList:
      params.id === '1001'
        ? [
            {
              Name: 'Gate Control',
              BsrPath: 'Harbor/Security/Gates',
              Description: 'Who opens the gates must not reach them from outside.',
              SodConflictAdded: new Date(Date.now() - 90 * 24 * 3600_000).toISOString(),
            },
          ]
        : [],
    RoleList: [],
  })),
];

function matches(request: ApproverRequest, query: ListQuery) {
  const { id, name, typeFriendlyName, submittingUser, targetUser, targetGroup } = request;
  const words = [
    ...[id, name, typeFriendlyName, targetGroup?.groupName],
    ...[submittingUser, targetUser].flatMap((user) => [
      user?.displayName,
      user && `${user.domain}/${user.userId}`,
      user?.email,
    ]),
  ];
  const submitted = Date.parse(request.submitDate ?? '');
  return (
    words.join('\n').toLowerCase().includes(query.searchInput.trim().toLowerCase()) &&
    (!query.flaggedOnly || request.flagged) &&
    (!query.fromDateTime || submitted >= Date.parse(query.fromDateTime)) &&
    (!query.toDateTime || submitted <= Date.parse(query.toDateTime))
  );
}

function categoriesOf(requests: ApproverRequest[]) {
  const groups = Map.groupBy(requests, ({ type, itemType }) => `${type}/${itemType}`);
  return [...groups.values()].map((found) => {
    const { type, itemType, typeFriendlyName } = found[0];
    return { type, itemType, friendlyTypeName: typeFriendlyName, count: found.length };
  });
}

function decide(call: Pick<Call, 'userId' | 'query' | 'body'>, id: number) {
  const { decision } = call.body as { decision: string };
  const request = findRequest(id);
  if (id === 1017) return new Response(null, { status: 403 });
  if (!request) {
    const message = 'A decision was already made for this request.';
    return { responseCode: -1, message };
  }
  if (id === 1016) {
    return { responseCode: -1, message: 'This request is locked by another approver.' };
  }
  if (id === 1019) return { responseCode: -5, message: 'The decision could not be saved.' };

  const title = `${request.typeFriendlyName} ${request.name ?? ''}`.trim();
  const text = `Your decision on "${title}" was carried out.`;
  const reply = ticket(call, JobType.APPROVE_REQUEST_DECISION, text, () => apply(decision, [id]));
  return id === 1018 ? { responseCode: -5, ...reply } : reply;
}

/** The other decisions leave a request with its approvers. */
function apply(decision: string, ids: number[]) {
  if (['approve', 'deny', 'cancel'].includes(decision)) settle(ids);
}

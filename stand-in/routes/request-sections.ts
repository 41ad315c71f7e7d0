/*
 * Answers the GET calls that fill the sections of a request's details page. Most routes go through
 * `about`, which finds the filed request and hands it to a small function that shapes its row and
 * details into the reply type of one `ApproverService` method. The workflow route also uses
 * `stepsOf`, which derives every approver's state from the stored route, the earlier verdicts and
 * the last decision in the history. The code only reads the shared requests, so these calls can
 * come in any order.
 */
import type { ApproverService } from '../../src/app/core/api/approver/approver.service.ts';
import type { WorkflowItem } from '../../src/app/core/api/approver/request-details.ts';
import { RequestType } from '../../src/app/core/constants/request-types.ts';
import { knownPerson } from '../data/people.ts';
import { allRequests, findRequest, isPending, type FiledRequest } from '../data/requests.ts';
import { findWorkItem } from '../data/work-items.ts';
import { route, type ReplyOf } from '../router.ts';

const API = '/vond/api';
/**
 * Sent as the second date of an account deletion that has no `deleteDate` of its own.
 */
const AT_ONCE = '0001-01-01T00:00:00+00:00';

/**
 * Returns a route for data of a request. Its ID is `id` in the path, or `requestId` in the query.
 */
function about<Call extends keyof ApproverService>(
  path: string,
  answer: (
    request: FiledRequest,
    privilegeId?: string,
  ) => ReplyOf<ApproverService[Call]> | Response,
) {
  // `answer` may return plain data or a complete `Response`, which lets a single section fail with
  // its own status although the request exists.
  return route('GET', `${API}/${path}`, ({ params, query }) => {
    // The ID in the path wins. The query counts only for paths without an `:id` part, such as
    // `requests/privilege-resource-data`.
    const request = findRequest((params as { id?: string }).id ?? query.requestId);
    return request ? answer(request, query.privilegeId) : new Response(null, { status: 404 });
  });
}

/** Routes for the details page of a request, which may already be decided. */
export default [
  about<'getRequestById'>('v1/requests/:id', ({ row, details }) => ({
    ...row,
    requestId: row.id,
    actionType: String(row.type),
    ...details.changes,
  })),

  about<'getRequestFormData'>('requests/:id/formdata', ({ details }) => ({
    Form: details.form ?? null,
  })),

  about<'getPrivilegeResourceData'>('requests/privilege-resource-data', ({ row }, id) => {
    // The work item's name is preferred, and the request's own row is the fallback if no item is
    // found for this `privilegeId`. Below, one suffix is cut from the end of the name: "VPN
    // Access" becomes "VPN", while "Crane Operator" stays as it is.
    const { name } = findWorkItem(row.id, id)?.row ?? row;
    return {
      topLevelResource: 'Harbor Systems',
      resourceName: name?.replace(/ (Access|Login)$/, '') ?? '',
    };
  }),

  about<'getModifyGroupRequestData'>('bramble/:id/groupdata', ({ row, details }) => ({
    name: details.group?.name ?? row.targetGroup?.groupName,
    expirationDate: details.group?.expirationDate,
  })),

  about<'getEnableDisableDeleteActionSummary'>(
    'requests/user-management/requested-action-detail',
    ({ row, details: { schedule } }) => {
      // A request with this mark fails only here. The other routes still answer for it, so the
      // page can be seen with one broken section.
      if (schedule?.isBroken) return new Response(null, { status: 500 });
      // Only a deletion has a second action. Other types send an empty type and a null date for
      // it, and `||` makes an empty `deleteDate` count as missing.
      const isDeletion = row.type === RequestType.DELETE_ACCOUNT;
      return [
        {
          typeRequestAction1: '7',
          effectiveDateRequestAction1: row.effectiveDate,
          typeRequestAction2: isDeletion ? '3' : '',
          effectiveDateRequestAction2: isDeletion ? schedule?.deleteDate || AT_ONCE : null,
        },
      ];
    },
  ),

  // As on real servers, the submitter is step 0, and the steps aren't sorted.
  about<'getWorkflowRoutesByRequestId'>('bramble/requests/:id/workflow/routes', (request) => {
    // The last step is moved to the front on purpose: steps 1, 2 and 3 are sent as 0, 3, 1, 2.
    // Callers have to sort by `routeOrder`.
    const steps = stepsOf(request);
    const submitter = { ...approver(request.row.submittingUser.userId, 0), approverAction: '0' };
    return { workflowItems: [submitter, ...steps.slice(-1), ...steps.slice(0, -1)] };
  }),

  about<'getMoveRequestInfo'>(
    'requests/:id/ou-info',
    ({ details }) => details.ouInfo ?? new Response(null, { status: 404 }),
  ),

  about<'getRoleSummary'>('userprovisioningdata/:id', ({ details }) => details.provisioning ?? []),

  about<'getPrivilegeSummary'>(
    'requesttypes/role/requests/:id/privilegesummary',
    ({ details }) => details.rolePrivileges ?? [],
  ),

  about<'getOrganizationUnitsbyRequestId'>('requests/user-provision-options', () => ({
    canonicalOuList: ['harborline.test/Staff', 'harborline.test/Contractors'],
    dnOuList: ['OU=Staff,DC=harborline,DC=test', 'OU=Contractors,DC=harborline,DC=test'],
    upns: ['harborline.test'],
    ouDisplay: 'harborline.test/Staff',
    upnDisplay: 'harborline.test',
  })),

  route('GET', `${API}/requests/sodconflicts/request/:number`, ({ params }) => {
    // Requests are matched by `routableItemId` if they have one, else by ID. A request with ID
    // 1001 and item ID 77 is thus found under 77 and not under 1001. An unknown number gives an
    // empty conflict list instead of a 404, which is why this route doesn't use `about`.
    const request = allRequests().find(
      ({ row }) => (row.routableItemId || row.id) === Number(params.number),
    );
    return {
      Message: 'Success',
      PrivList: request?.details.conflicts ?? [],
      RoleList: [],
    } satisfies ReplyOf<ApproverService['sodConflictData']>;
  }),
];

/**
 * Returns the steps of the approval workflow. The codes in `approverAction` are "0" (approved), "1"
 * (denied), "2" (waiting for this approver) and "-1" (not reached yet).
 */
function stepsOf(request: FiledRequest): WorkflowItem[] {
  const { row, details, history } = request;
  // A missing or unreadable date parses to NaN, which is falsy, so the request then counts as
  // submitted now.
  const submitted = Date.parse(row.submitDate ?? '') || Date.now();
  // Step times are made up from the submit time, but never lie in the future. For a request
  // submitted 90 minutes ago, one hour later is 30 minutes ago, and two hours later is capped to
  // now.
  const hoursLater = (hours: number) =>
    new Date(Math.min(submitted + hours * 3_600_000, Date.now())).toISOString();
  const verdicts = (details.verdicts ?? []).map((verdict, index) => ({
    ...verdict,
    at: hoursLater(index + 1),
  }));
  // This must be a copy, because `splice` below would otherwise change the route stored with the
  // request.
  const people = [...(details.route ?? [])];
  const last = history.at(-1);
  if (last && ['approve', 'deny'].includes(last.decision)) {
    // One decision ends the request, so the approver who decided replaces all remaining steps.
    people.splice(verdicts.length, people.length, last.by);
    // After this, there are as many verdicts as people. With a route of three and one earlier
    // verdict, `splice` keeps the first approver and adds the one who decided, and this line adds
    // the second verdict, so nobody is left waiting.
    verdicts.push({ isApproved: last.decision === 'approve', comment: last.comment, at: last.at });
  }
  return people.map((userId, index) => {
    const verdict = verdicts.at(index);
    // Only the first approver without a verdict can be waiting. With three approvers and two
    // verdicts, a pending request shows the third with "2"; once it isn't pending, approvers
    // without a verdict show "-1".
    const isWaiting = index === verdicts.length && isPending(request);
    return {
      ...approver(userId, index + 1),
      approverAction: verdict ? (verdict.isApproved ? '0' : '1') : isWaiting ? '2' : '-1',
      approverComment: verdict?.comment,
      startDate: verdict || isWaiting ? hoursLater(index) : undefined,
      actionDate: verdict?.at,
    };
  });
}

/**
 * `routeOrder` is 0 for the submitter and starts at 1 for approvers. The user ID is sent together
 * with its domain, separated by a backslash.
 */
function approver(name: string, routeOrder: number) {
  const person = knownPerson(name);
  return {
    routeOrder,
    approverUserId: `${person.domain}\\${person.userId}`,
    approverDisplayName: person.displayName,
    approverEmail: person.email,
    approverTitle: person.title,
    approverLocation: person.location,
    approverDept: person.department,
    approverOrg: person.organization,
    approverManager: person.manager,
  };
}

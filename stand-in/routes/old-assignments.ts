/*
 * Answers the requests that list, mark and decide legacy access reviews, from sample assignments
 * held in memory. The people array of an assignment says whose lists it appears in, and findTask()
 * finds an assignment only for a user in that array. A decision first passes refusalOf(). Then
 * decide() rewrites the people array, through a ticket or, for a batch with refusals, at once.
 * Marks and decisions change the objects from oldAssignments() in place, so later requests see
 * them only while that function keeps returning the same objects.
 */
import type { ApproverService } from '../../src/app/core/api/approver/approver.service.ts';
import type { DecisionBody } from '../../src/app/core/api/approver/request-decisions.ts';
import { JobType } from '../../src/app/core/constants/job-types.ts';
import { daysFromNow } from '../data/dates.ts';
import { findPerson } from '../data/people.ts';
import { isFound, requestUser } from '../data/requests.ts';
import { pageOf } from '../paging.ts';
import { openRoute, route, type ReplyOf } from '../router.ts';
import { evidenceFiles, oldAssignments, type OldAssignment } from '../samples/old-assignments.ts';
import { ticket } from '../tickets.ts';

const API = '/vond/api';

interface ListQuery {
  /** Starts at 1. Use -1 for all pages. */
  pageNumber: number;
  fields: string;
  searchInput: string;
  sortBy: 'Most Recent' | 'Oldest';
  onlyFlagged: boolean;
  agAssignmentType: 'All' | 'Auditor' | 'Reviewer';
  campaignsToFilter: string[];
  agActionFilter: string[];
  /**
   * Both bounds are compared with the project end date and are inclusive. An empty bound leaves
   * its side of the range open.
   */
  from: string;
  to: string;
}

/**
 * Routes for the legacy access reviews on the main server. Marks and decisions refer to an
 * assignment by its task ID.
 */
export default [
  route('POST', `${API}/requests/distinctagassignments`, ({ userId, body }) => {
    const query = body as ListQuery;
    // Kept apart from the filtered list because two of the groups below are built from everything
    // this user has.
    const all = oldAssignments().filter(({ people }) => people.includes(userId));
    const found = all.filter((assignment) => matches(assignment, query));
    // filter() made a new array, so sorting and reversing in place don't disturb the order of the
    // sample data.
    found.sort((one, other) => one.campaign.end - other.campaign.end);
    if (query.sortBy === 'Oldest') found.reverse();
    const { rows, maxPageNumber } = pageOf(found, query.pageNumber, 20);
    // Collects the distinct values of one column as choices for a filter. Missing values, such as
    // the user ID of a row without a target user, are dropped. Types 0 and 5 shrink with the
    // current filters. Types 11 and 12 use the unfiltered list, so choosing one campaign doesn't
    // make the others disappear from the choices.
    const group = (type: number, from: OldAssignment[], of: (row: OldAssignment) => unknown) => ({
      type,
      items: [...new Set(from.map(of).filter(Boolean))],
    });
    // Both counts cover all matches, not just the returned page. With 45 matches and pages of 20,
    // allRequests holds at most 20 rows while requestCount is 45.
    return {
      allRequests: rows.map(({ row }) => row),
      distinctRequests: [
        group(0, found, ({ row }) => row.submittingUser.userId),
        group(5, found, ({ row }) => row.targetUser?.userId),
        group(11, all, ({ row }) => row.agData.auditorDecision),
        group(12, all, ({ campaign }) => campaign.name),
      ],
      requestCount: found.length,
      uniqueCount: found.length,
      maxPageNumber,
    } satisfies ReplyOf<ApproverService['getAgAssignments']>;
  }),

  about<'getCertificationCampaignRolePrivData'>('role-privilege-data', ({ row, campaign }) => {
    const { userId, domain } = requestUser(campaign.owner);
    const access = {
      Name: row.name,
      System: 'Harbor Systems',
      OwnerUser: userId,
      OwnerDomain: domain,
    };
    // An itemType of 0 or a missing one counts as a privilege.
    return row.itemType ? { role: access } : { privilege: access };
  }),

  about<'getCampaignData'>('project-data', ({ campaign: { name, description, start, end } }) => ({
    Name: name,
    Description: description,
    StartDate: daysFromNow(start),
    EndDate: daysFromNow(end),
    AllowEvidence: true,
    AllowMultiselect: true,
    UseReviewer: true,
  })),

  about<'getCCRequestHistory'>('history', ({ history }) => history),

  route('POST', `${API}/request-status/:side/:status/ag-item/:task`, ({ userId, params }) => {
    const { status, side, task } = params;
    const found = findTask(task, userId)?.row;
    // The side in the address must agree with the kind of assignment. An auditor assignment
    // addressed as anything but "auditor" is treated as not found.
    if (!found || found.agData.isAuditorAssignment !== (side === 'auditor')) return notFound();
    // The last part of the status picks the mark, the whole word its value: "read" sets isRead,
    // and another word ending in "read" clears it. Any other status changes isFlagged, which only
    // "flag" sets.
    if (status.endsWith('read')) found.isRead = status === 'read';
    else found.isFlagged = status === 'flag';
    return {};
  }),

  {
    ...route('POST', `${API}/bramble/requests/:task/requestdecision`, (call) => {
      const decision = call.body as DecisionBody;
      const refusal = refusalOf(call.params.task, call.userId, decision);
      if (refusal) return refusal;
      // The name is read before the decision is carried out. decide() can take the assignment off
      // this user's list, and findTask() would then no longer find it.
      const text = `Your decision on "${findTask(call.params.task, call.userId)?.row.name}" was carried out.`;
      return ticket(call, JobType.AG_REQUEST_DECISION, text, () => {
        decide(call.params.task, decision);
      });
    }),
    query: { cc: 'true' },
  },

  {
    ...route('POST', `${API}/bramble/requests/multi-requestdecision`, (call) => {
      const { requestIds, ...decision } = call.body as DecisionBody & { requestIds: number[] };
      // Checks the whole batch before anything is decided, so one decision can't influence the
      // check of another. An acceptable ID maps to undefined.
      const refused = new Map(
        requestIds.map((id) => [id, refusalOf(id, call.userId, decision)?.responseCode]),
      );
      // Decides the accepted assignments and reports a code for each requested ID, in the order of
      // the request. If 8 is refused with -1, the IDs 7 and 8 give the codes 0 and -1, and only 7
      // is decided.
      const decideAll = () =>
        requestIds.map((requestId) => {
          const responseCode = refused.get(requestId) ?? 0;
          if (!responseCode) decide(requestId, decision);
          return { requestId, responseCode };
        });
      // A response with a ticket can't list refused decisions.
      if ([...refused.values()].some(Boolean)) return decideAll();
      const text = 'Your decisions were saved.';
      return ticket(call, JobType.MULTI_AG_REQUEST_DECISION, text, decideAll) satisfies ReplyOf<
        ApproverService['performMultipleActionRequests']
      >;
    }),
    query: { cc: 'true' },
  },

  // This address is opened by a link, so the request contains no token.
  openRoute('GET', '/vond.ca/AuditAssignment/GetEvidence', ({ query }) => {
    const file = evidenceFiles.get(query.evidenceId ?? '');
    if (!file) return notFound();
    // "inline" lets the browser show the PDF in the page instead of saving it. The file name is
    // used if the user saves it.
    const headers = {
      'content-type': 'application/pdf',
      'content-disposition': `inline; filename="${file.name}"`,
    };
    return new Response(file.content(), { headers });
  }),
];

/** Returns a route for data of the assignment whose task ID is in the query. */
function about<Call extends keyof ApproverService>(
  path: string,
  answer: (assignment: OldAssignment) => ReplyOf<ApproverService[Call]>,
) {
  // The type parameter Call has to be given by the caller, since no argument reveals it. It ties
  // the answer to the reply type of that service method.
  return route('GET', `${API}/requests/cc/${path}`, ({ userId, query }) => {
    const assignment = findTask(query.assignmentTaskId, userId);
    return assignment ? answer(assignment) : notFound();
  });
}

const notFound = () => new Response(null, { status: 404 });

/** Finds an assignment of this user by its task ID. */
function findTask(id: string | number | undefined, userId: string) {
  // IDs come as strings from addresses and as numbers from bodies, so both are converted. A
  // missing ID becomes NaN, which equals nothing, and no assignment is found.
  return oldAssignments().find(
    ({ row, people }) => row.agData.assignmentTaskId === Number(id) && people.includes(userId),
  );
}

function matches({ row, campaign }: OldAssignment, query: ListQuery) {
  const { agData, submittingUser, targetUser } = row;
  const words = [row.name, row.actionDisplayText, campaign.name];
  // A date that can't be parsed gives NaN, and comparisons with NaN are false. Such an assignment
  // stays in the list until a from or to date is set, then drops out.
  const end = Date.parse(agData.projectEndDate ?? '');
  // An empty selection means no restriction, so it lets each value through.
  const among = (value = '', chosen: string[]) => !chosen.length || chosen.includes(value);
  return (
    isFound(query.searchInput, words, [submittingUser, targetUser]) &&
    (!query.onlyFlagged || row.isFlagged) &&
    (query.agAssignmentType === 'All' ||
      agData.isAuditorAssignment === (query.agAssignmentType === 'Auditor')) &&
    among(campaign.name, query.campaignsToFilter) &&
    among(agData.auditorDecision, query.agActionFilter) &&
    (!query.from || end >= Date.parse(query.from)) &&
    (!query.to || end <= Date.parse(query.to))
  );
}

/**
 * Returns why a decision can't be accepted, or undefined if it can. The order matters: the kind of
 * assignment can only be compared once the assignment is found, and its own prepared refusal comes
 * last.
 */
function refusalOf(
  id: string | number,
  userId: string,
  { isAuditorAssignment }: Pick<DecisionBody, 'isAuditorAssignment'>,
) {
  const assignment = findTask(id, userId);
  // A decided assignment no longer lists the user, so a second decision on it ends here.
  if (!assignment) return { responseCode: -1, message: 'This assignment was already decided.' };
  if (assignment.row.agData.isAuditorAssignment !== isAuditorAssignment) {
    return { responseCode: -1, message: 'This assignment waits for another decision.' };
  }
  return assignment.refusal;
}

/**
 * Carries out a decision. A reassigned assignment moves to the new user's list. All others are
 * removed from the lists.
 */
function decide(id: string | number, decision: Omit<DecisionBody, 'requestId'>) {
  // Searches without the user, unlike findTask(). The callers have already run refusalOf(), which
  // is what justifies the non-null assertion.
  const assignment = oldAssignments().find(
    ({ row }) => row.agData.assignmentTaskId === Number(id),
  )!;
  const next =
    decision.decision === 'reassigntoowner'
      ? assignment.campaign.owner
      : findPerson(decision.reAssignToUserAndDomain)?.userId;
  // The assignment itself stays in the sample data. With an empty array it belongs to nobody, so
  // neither the list nor findTask() returns it again.
  assignment.people = next ? [next] : [];
}

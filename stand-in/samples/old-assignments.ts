/*
 * Builds sample assignments of access reviews and the approved access requests behind them.
 * `samples()` yields short descriptions that take two paths: `assignmentOf` expands each into the
 * full record held in `oldAssignments`, and `enter` files an approved request for each. The two
 * paths meet only in `requestId`. Each path calls `samples()` for itself, so the IDs in it have to
 * be the same at every call.
 */
import type { ReviewedCampaign } from '../../src/app/core/api/approver/request-details.ts';
import type { AgData, FulfilmentRequest } from '../../src/app/core/api/approver/request-record.ts';
import {
  RequestKind,
  RequestType,
  RoutableItemType,
} from '../../src/app/core/constants/request-types.ts';
import { setPresence } from '../cloud/presence.ts';
import { daysFromNow, NO_EXPIRATION } from '../data/dates.ts';
import { pdf } from '../data/finished-reports.ts';
import { fileRequest, requestUser, Status, type Details } from '../data/requests.ts';
import { state } from '../state.ts';
import { row as requestRow } from './request-rows.ts';

/** An assignment of a legacy access review on the main server. */
export interface OldAssignment {
  /**
   * The intersection makes `agData` certain to be there, so readers of an assignment need no check
   * for it.
   */
  row: FulfilmentRequest & { agData: AgData };
  /** IDs of the users who have the assignment in their list. */
  people: string[];
  /**
   * Kept beside the row because `agData` takes over only the name, description and end of the
   * campaign, not its start or owner.
   */
  campaign: Campaign;
  history: ReviewedCampaign[];
  /** Response to every decision on the assignment. */
  refusal?: { responseCode: number; message: string };
}

interface Campaign {
  name: string;
  description: string;
  /** Start and end in days from today. */
  start: number;
  /**
   * Fractions are in use here: 5.2 stands for five days and 4.8 hours.
   */
  end: number;
  /** User ID of the campaign owner. */
  owner: string;
}

/**
 * The starts of all three campaigns are negative and their ends positive, so they are running on
 * whatever day the samples are built. Samples share these objects, so a variation needs a copy, as
 * in sample 723.
 */
const autumn: Campaign = {
  name: 'Autumn Review',
  description: 'Who still needs the cranes and the quays.',
  start: -20,
  end: 5.2,
  owner: 'paul.quinn',
};
const crew: Campaign = {
  name: 'Crew Review',
  description: 'What the crews have on board.',
  start: -10,
  end: 20.2,
  owner: 'olga.park',
};
const summer: Campaign = {
  name: 'Summer Review',
  description: 'Everything that touches money.',
  start: -40,
  end: 2.2,
  owner: 'owen.park',
};

/**
 * Short form of an assignment. `more` overrides the defaults that `assignmentOf` sets in the row.
 * `details` isn't used there: only `enter` reads it, for the request behind the assignment.
 */
interface Sample {
  requestId: number;
  /**
   * Becomes `agData.assignmentTaskId`. It differs from `requestId` in every sample, so the two
   * can't be interchanged.
   */
  task: number;
  name: string;
  people: string[];
  campaign: Campaign;
  isAuditor: boolean;
  more?: Partial<FulfilmentRequest>;
  /**
   * Omitted while nobody has decided; `assignmentOf` then fills in "Undecided".
   */
  decision?: string;
  details?: Details;
  history?: ReviewedCampaign[];
  refusal?: OldAssignment['refusal'];
}

/**
 * Derives the task from the request, so 701 gets task 601. The result is a complete sample, which
 * can be used as it is or spread and extended.
 */
const olgas = (requestId: number, name: string, campaign: Campaign, isAuditor: boolean) => ({
  ...{ requestId, task: requestId - 100, name, campaign, isAuditor },
  people: ['olga.park', 'paul.quinn'],
});
/**
 * Subtracts 70 where `olgas` subtracts 100, so 721 gets task 651, clear of the tasks 601 to 611
 * above. Check both ranges when you add IDs, as 751 in `olgas` would also give 651.
 */
const ritas = (requestId: number, name: string, isAuditor: boolean) => ({
  ...{ requestId, task: requestId - 70, name, campaign: summer, isAuditor },
  people: ['rita.shaw'],
});

/**
 * A function, so that each call computes the dates anew and returns new objects, apart from the
 * shared campaigns. Properties after a spread helper win: sample 723 replaces its campaign with a
 * copy that has another owner.
 */
const samples = (): Sample[] => [
  {
    ...olgas(701, 'Crane Console', autumn, true),
    more: { isRead: false, isFlagged: true },
  },
  { ...olgas(702, 'Quay Lights', autumn, true), decision: 'Approve' },
  { ...olgas(703, 'Load Plans', autumn, true), more: { isRead: false } },
  { ...olgas(704, 'Gate Control', autumn, true), decision: 'Revoke' },
  olgas(705, 'Wind Alerts', autumn, true),
  { ...olgas(706, 'Berth Planner', autumn, false), more: { isRead: false } },
  { ...olgas(707, 'Tug Dispatch', autumn, false), decision: 'Approve' },
  { ...olgas(708, 'Pilot Schedule', autumn, false), decision: 'Reassign' },
  olgas(709, 'Crew Roster', crew, false),
  { ...olgas(710, 'Radio Room', crew, false), decision: 'Allow' },
  { ...olgas(711, 'Medicine Chest', crew, false), more: { isFlagged: true } },
  {
    ...ritas(721, 'Payroll Admin', true),
    more: {
      isRead: false,
      description:
        'Changes <b>salaries</b> and bank accounts.<script>document.title = "Taken over"</script>',
    },
    details: {
      form: {
        FormName: 'Access form',
        Answers: [
          { Name: 'Cost center', Answer: '<p>2200 Payroll</p>' },
          { Name: 'Deputy', Answer: 'Anna Reed' },
        ],
      },
      conflicts: [
        {
          Name: 'Payroll Approver',
          BsrPath: 'Harbor/Finance/Payroll',
          Description: 'Nobody approves <i>their own</i> changes.',
          SodConflictAdded: daysFromNow(-120),
        },
      ],
    },
    history: payrollHistory(),
  },
  {
    ...ritas(722, 'Finance Clerk', false),
    more: {
      type: RequestType.SIMPLE_TRANSFER,
      itemType: RoutableItemType.role,
      routableItemID: 902,
      isEnrollmentProvisioningRequest: true,
      targetUser: undefined,
    },
    details: {
      rolePrivileges: ['Ledger', 'Invoices', 'Cash Box'].map((privilegeName) => ({
        privilegeImageFile: 'key.svg',
        privilegeName,
        resourceName: 'Finance Systems',
        typeText: 'Normal',
        owner: 'Owen Park',
      })),
    },
  },
  {
    ...ritas(723, 'VPN Access', true),
    campaign: { ...summer, owner: 'rita.shaw' },
    more: { routableItemID: 901 },
  },
  { ...ritas(724, 'Bank Login', true), refusal: { responseCode: 5, message: 'Already decided.' } },
];

/**
 * Returns two past campaigns. In the first, the reviewer reassigned the decision to the auditor,
 * who approved it with a file as evidence. The second has an auditor's decision without
 * justification or evidence. The evidence ID 991 is a number here but a string key in
 * `evidenceFiles`, so change both together.
 */
function payrollHistory(): ReviewedCampaign[] {
  const rita = { UserDomain: 'HARBOR', UserId: 'rita.shaw', DisplayName: 'Rita Shaw' };
  const owen = { UserDomain: 'HARBOR', UserId: 'owen.park', DisplayName: 'Owen Park' };
  return [
    {
      ProjectName: 'Winter Review',
      Decisions: [
        {
          Audit: {
            ...rita,
            DecisionTypeText: 'Approve',
            DecisionDate: '1970-01-01T00:00:00+00:00',
            Sensitive: true,
            Justification: 'He runs the payroll.',
            Evidence: [{ Id: 991, FileName: 'letter.pdf' }],
          },
          Review: {
            ...owen,
            DecisionTypeText: 'Reassign',
            ReassignToDisplayName: 'Rita Shaw',
            DecisionDate: daysFromNow(-200),
            Sensitive: false,
            Justification: '',
            Evidence: [],
          },
        },
      ],
    },
    {
      ProjectName: 'Spring Review',
      Decisions: [
        {
          Audit: { ...rita, DecisionTypeText: 'Allow', DecisionDate: daysFromNow(-100) },
          Review: { UserDomain: '', UserId: '', DisplayName: '', DecisionTypeText: '' },
        },
      ],
    },
  ];
}

/**
 * Files by evidence ID. `content` is a function, so the PDF is made only when the file is asked
 * for.
 */
export const evidenceFiles = new Map([
  ['991', { name: 'letter.pdf', content: () => pdf('Letter', ['Hugo Ivy runs the payroll.']) }],
]);

/**
 * Passes a function instead of a finished list, so the rows and their dates are made when `state`
 * calls it.
 */
export const oldAssignments = state(() => samples().map(assignmentOf));

function assignmentOf(sample: Sample): OldAssignment {
  const { requestId, task, name, campaign, isAuditor, more, decision = 'Undecided' } = sample;
  // Used for both the action text and the friendly type name, which therefore agree unless `more`
  // overrides one of them.
  const action = isAuditor ? 'Access Audit' : 'Access Review';
  // The order within `row` matters. `more` follows the defaults to replace them, and spreading
  // copies even `undefined`, which is how 722 loses its target user. `agData` comes last, so
  // `more` can't replace it. Sample 701 ends up unread and flagged, with task 601 and the decision
  // "Undecided".
  return {
    row: {
      requestId,
      type: RequestType.AG_ASSIGNMENT,
      itemType: RoutableItemType.privilege,
      vondRequestType: RequestKind.AgAssignment,
      actionType: String(RequestType.AG_ASSIGNMENT),
      actionDisplayText: action,
      requestTypeFriendlyName: action,
      name,
      description: `${name}, as used at the harbor office`,
      justification: 'Needed for the job.',
      submitDate: daysFromNow(-200),
      effectiveDate: daysFromNow(-199),
      accountExpirationDate: NO_EXPIRATION,
      submittingUser: requestUser('anna.reed'),
      targetUser: requestUser('hugo.ivy'),
      isRead: true,
      isFlagged: false,
      ...more,
      agData: {
        assignmentTaskId: task,
        isAuditorAssignment: isAuditor,
        projectName: campaign.name,
        projectDescription: campaign.description,
        projectEndDate: daysFromNow(campaign.end),
        auditorDecision: decision,
      },
    },
    people: sample.people,
    campaign,
    history: sample.history ?? [],
    refusal: sample.refusal,
  };
}

/**
 * For each assignment, adds the approved request that granted the access under review. The
 * assignment's page loads the form, conflicts and privileges of this request.
 */
export default function enter() {
  for (const { requestId, name, more, details } of samples()) {
    // Only sample 722 sets an item type. For the others this compares `undefined` and gives false,
    // so their requests are for privileges.
    const isRole = more?.itemType === RoutableItemType.role;
    const { role, privilege } = RoutableItemType;
    // The request is filed as already decided: its route has one step, and that step has its
    // verdict. The item ID is passed on by hand because the two rows spell it differently,
    // `routableItemID` and `routableItemId`. `details` is spread last, so a sample could also
    // replace the route or the verdicts.
    fileRequest({
      row: {
        ...(isRole
          ? requestRow(RequestType.ADD, role, 'Add Role', name)
          : requestRow(RequestType.ADD, privilege, 'Add Privilege', name)),
        id: requestId,
        status: Status.APPROVED,
        submitDate: daysFromNow(-200),
        routableItemId: more?.routableItemID,
        submittingUser: requestUser('anna.reed'),
        targetUser: requestUser('hugo.ivy'),
      },
      approvers: [],
      details: { route: ['nora.park'], verdicts: [{ isApproved: true }], ...details },
    });
  }
  // Presence is set per host, so this covers both names under which a browser may address the
  // local machine.
  for (const host of ['localhost', '127.0.0.1']) setPresence(host, 703, 'pia.ross', true);
}

/*
 * Adds sample review campaigns and the access assignments in them. `enterAssignments` adds the
 * campaigns first, then passes one record after another to `addAssignment`, together with the
 * campaign's ID and the person who decides. The records come from `assignment`, which holds the
 * defaults, so a call names only what differs from them. Details of people are looked up with
 * `knownPerson`, and dates are counted from the current day, so the samples don't age.
 */
import type {
  Assignment,
  AssignmentRouteStep,
  AttestationStep,
} from '../../src/app/core/api/governance/assignment.ts';
import type { AssignmentDecisionType } from '../../src/app/core/constants/assignment-decisions.ts';
import { addAssignment } from '../data/assignments.ts';
import { addCampaign, offered } from '../data/campaigns.ts';
import { daysFromNow } from '../data/dates.ts';
import { knownPerson } from '../data/people.ts';

/** Adds the campaigns that have assignments. */
function enterCampaigns() {
  // The totals are written by hand and don't follow from the assignments below. This campaign
  // claims 12 assignments with 3 completed, while only 861 to 864 are added for it.
  addCampaign({
    id: 301,
    owner: 'owen.park',
    endDate: daysFromNow(5),
    totalAssignments: 12,
    assignmentsCompleted: 3,
    campaignTemplate: {
      name: 'Payroll Review',
      description: 'Who may see and change what people earn.',
    },
  });
  addCampaign({
    id: 307,
    owner: 'paul.quinn',
    endDate: daysFromNow(6),
    totalAssignments: 6,
    assignmentsCompleted: 1,
    campaignTemplate: {
      name: 'Autumn Access',
      description:
        'Twice a year: who <b>still needs</b> what they have?<script>document.title = "?"</script>',
      decisionsConfig: offered(1, 2, 3, 4, 5, 6, 7).map((config) => {
        // Only decision type 2 demands a comment and evidence; the other six types demand neither.
        // Both flags come after the spread, so they replace whatever `offered` set for them.
        const isRevoked = config.decisionType === 2;
        return { ...config, areCommentsRequired: isRevoked, isEvidenceRequired: isRevoked };
      }),
    },
  });
  // The total of 22 equals the number of names in `oldEntitlements`, each of which becomes a
  // decided assignment. When a name is added or removed there, change both numbers here.
  addCampaign({
    id: 308,
    owner: 'paul.quinn',
    endDate: daysFromNow(2),
    totalAssignments: 22,
    assignmentsCompleted: 22,
    campaignTemplate: { name: 'Old Access', description: 'What was granted before the new rules.' },
  });
  addCampaign({
    id: 309,
    owner: 'paul.quinn',
    endDate: daysFromNow(40),
    totalAssignments: 1,
    campaignTemplate: {
      name: 'Dock Access',
      description: 'Who may enter the docks.',
      decisionsConfig: offered(1, 2, 3, 6, 8),
    },
  });
}

/**
 * The pattern takes the whitespace after a comma with it, including line breaks and indentation.
 * So "Canteen Keys," followed by a new line and "Chart Room" gives two clean names.
 */
const oldEntitlements =
  `Anchor Store, Archive Room, Ballast Tanks, Boat House, Bonded Store, Cable Room, Canteen Keys,
  Chart Room, Cold Store, Crew Quarters, Diving Locker, Fire Station, Grain Silo, Lamp Room, Mast Shed,
  Net Loft, Oil Store, Pump House, Rope Walk, Sail Loft, Signal Tower, Timber Yard`.split(/,\s+/);

export function enterAssignments() {
  // The campaigns go in first because the assignments refer to them by ID: 301, 307, 308 and 309.
  enterCampaigns();
  const autumn = { campaignId: 307, decider: 'olga.park' };
  // An override replaces a whole nested object, so `entitlement` has to repeat the name in order
  // to set `isCritical`. The request is spread first and keeps its other fields, while `route()`
  // takes the place of its empty workflow list.
  addAssignment({
    ...autumn,
    record: assignment(801, 'Ledger Admin', {
      flags: { read: false, flagged: false },
      entitlement: { name: 'Ledger Admin', isCritical: true },
      request: { ...request(), workflows: route() },
    }),
  });
  // Has the same entitlement name as 801, but concerns Olga Park, who is also the decider. She
  // would thus decide about her own access.
  addAssignment({
    ...autumn,
    record: assignment(802, 'Ledger Admin', {
      flags: { read: false, flagged: false },
      entitlement: { name: 'Ledger Admin', isCritical: true },
      user: user('olga.park'),
    }),
  });
  // Covers connector attributes, one of which has an empty value.
  addAssignment({
    ...autumn,
    record: assignment(803, 'Ledger Reader', {
      isAuditorDecision: false,
      connectorAttributes: [
        { attributeName: 'Login', attributeValue: 'HUGO_IVY' },
        { attributeName: 'Cost center', attributeValue: '' },
        { attributeName: 'Office', attributeValue: 'Pier 2' },
      ],
    }),
  });
  // The explicit null replaces the default request, so this record has no requester and no
  // justification.
  addAssignment({
    ...autumn,
    record: assignment(804, 'Ledger Archive', { isAuditorDecision: false, request: null }),
  });
  // The refusal stands beside the record, not in it, because it isn't a field of an assignment.
  addAssignment({
    ...autumn,
    record: assignment(805, 'Ledger Export'),
    refusal: 'This assignment is locked by another auditor.',
  });
  // The one assignment of campaign 307 that already has a decision, which agrees with
  // `assignmentsCompleted: 1` above.
  addAssignment({
    ...autumn,
    record: assignment(806, 'Ledger Import', {
      isAuditorDecision: false,
      userCanMakeDecision: false,
      lastDecisionType: 4,
      lastDecisionJustification: 'He brings in the figures of the pilots.',
    }),
  });
  // The 22 names get the IDs 821 to 842. The next ID in use is 851, so the list can grow to 30
  // names before IDs collide.
  for (const [index, name] of oldEntitlements.entries()) {
    addAssignment({
      campaignId: 308,
      decider: 'olga.park',
      record: assignment(821 + index, name, { userCanMakeDecision: false, lastDecisionType: 1 }),
    });
  }
  addAssignment({
    campaignId: 309,
    decider: 'olga.park',
    record: assignment(851, 'Dock Gates', { isAuditorDecision: false }),
  });

  const payroll = { campaignId: 301, decider: 'rita.shaw' };
  // The history runs from the newest campaign to the oldest. In the first entry, the reviewer
  // decided 310 days ago and the auditor ten days later. The second has no audit decision, and its
  // reviewer handed the assignment to somebody else.
  addAssignment({
    ...payroll,
    record: assignment(861, 'Payroll Admin', { flags: { read: false, flagged: true } }),
    history: [
      {
        campaignName: 'Payroll 2023',
        auditDecision: step('owen.park', 2, -300, {
          isSensitive: true,
          justification: 'Left the team',
        }),
        reviewerDecision: step('anna.reed', 5, -310),
      },
      {
        campaignName: 'Payroll 2022',
        auditDecision: null,
        reviewerDecision: step('anna.reed', 7, -700, { reassignToUser: { name: 'Ben Cole' } }),
      },
    ],
  });
  // Already has a decision, yet `userCanMakeDecision` keeps its default of true, so the decision
  // is still open to change. The same holds for 863.
  addAssignment({
    ...payroll,
    record: assignment(862, 'Payroll Reader', {
      isAuditorDecision: false,
      lastDecisionType: 4,
      lastDecisionJustification: 'He checks the hours at sea.',
      request: null,
    }),
  });
  addAssignment({
    ...payroll,
    record: assignment(863, 'Payroll Export', {
      lastDecisionType: 8,
      lastDecisionJustification: 'Please look again.',
    }),
  });
  // The null comes after the spread and so removes only the display name. The user ID and the
  // other details stay.
  addAssignment({
    ...payroll,
    record: assignment(864, 'Payroll Archive', { user: { ...user('hugo.ivy'), name: null } }),
  });
}

/**
 * The campaign is left out because `addAssignment` gets its ID separately.
 */
type Sample = Omit<Assignment, 'campaign'>;

/**
 * Returns an assignment. By default, it's marked as read and waits for the auditor's decision. It's
 * about access that Anna Reed requested for Hugo Ivy.
 */
function assignment(id: number, name: string, fields: Partial<Sample> = {}): Sample {
  // The spread comes last, so given fields win, but only at the top level: whoever passes `flags`
  // must give both `read` and `flagged`. Each call builds new nested objects, so records don't
  // share them.
  return {
    id,
    isAuditorDecision: true,
    userCanMakeDecision: true,
    lastDecisionType: null,
    lastDecisionJustification: '',
    flags: { read: true, flagged: false },
    entitlement: { name, isCritical: false },
    user: user('hugo.ivy'),
    request: request(),
    connectorAttributes: [],
    ...fields,
  };
}

/**
 * Maps a known person to the shape that an assignment needs; `displayName` becomes `name`. City
 * and state are the same for everybody.
 */
function user(name: string): NonNullable<Assignment['user']> {
  const { domain, userId, displayName, email, title, department } = knownPerson(name);
  return {
    domain,
    userId,
    name: displayName,
    email,
    title,
    department,
    city: 'Bergen',
    state: 'Vestland',
  };
}

/**
 * The requester is the same for each request. The workflow list starts empty, and a caller that
 * needs steps replaces it, as assignment 801 does.
 */
function request(): NonNullable<Assignment['request']> {
  const { domain, userId, displayName, email } = knownPerson('anna.reed');
  return {
    requestingUserDomain: domain,
    requestingUserAccount: userId,
    requestingUserDisplayName: displayName,
    requestingUserEmail: email,
    requestJustification: 'The work at the pier has changed.',
    workflows: [],
  };
}

/**
 * Returns an approval workflow whose first step has two approvers. Only one of them had to approve.
 */
function route(): AssignmentRouteStep[] {
  // Entries with the same `routeOrder` belong to one step. Otto Quinn and Pia Ross both have 1,
  // but only he has a comment and a date. Nora Park has 2 and acted a day after him, at -399
  // against -400.
  const approver = (name: string, routeOrder: number, actionType: number) => {
    const { domain, userId, displayName, email, title } = knownPerson(name);
    return {
      routeOrder,
      userDomain: domain,
      userId,
      userName: displayName,
      userEmail: email,
      userTitle: title,
      actionType,
    };
  };
  return [
    {
      ...approver('otto.quinn', 1, 0),
      comment: 'Agreed, he keeps the books of the pilots.',
      actionDate: daysFromNow(-400),
    },
    approver('pia.ross', 1, 2),
    {
      ...approver('nora.park', 2, 1),
      comment: 'Only until the end of the season.',
      actionDate: daysFromNow(-399),
    },
  ];
}

/**
 * Builds one past decision for the history. `days` is counted from now, so it's negative for the
 * past: -300 means 300 days ago. `fields` come last and can replace the defaults, such as the
 * empty justification.
 */
function step(
  name: string,
  decisionType: AssignmentDecisionType,
  days: number,
  fields: Partial<AttestationStep> = {},
): AttestationStep {
  const { domain, userId } = knownPerson(name);
  return {
    decisionMakerDomain: domain,
    decisionMakerUserId: userId,
    decisionType,
    reassignToUser: null,
    isSensitive: false,
    justification: '',
    decisionDate: daysFromNow(days),
    ...fields,
  };
}

/*
 * Adds campaigns in several states, from scheduled to closed and failed, and exports the data from
 * which a campaign can be set up. That data consists of a tree of things to audit, values for user
 * filters, and the imports with the properties that their columns can fill. The campaigns are
 * added only when `enter` is called, while the exported values are set up as the module loads.
 */
import type { AGProperty, AssignmentImport } from '../../src/app/campaigns/assignment-import.ts';
import {
  AnalystType,
  AuditItemFilterType,
  CampaignStatus,
  CampaignType,
  type ThingToAuditNode,
} from '../../src/app/campaigns/campaign.ts';
import { addCampaign, offered } from '../data/campaigns.ts';
import { daysFromNow } from '../data/dates.ts';
import { state } from '../state.ts';

export default function enter() {
  // The references match the data below: source 331 is the role Accountant in `thingsToAudit`, and
  // Oslo is one of the cities in `userFilterValues`. The source ID is a string here but a number
  // in the tree. The snapshot is due one day before the start.
  addCampaign({
    id: 302,
    owner: 'owen.park',
    campaignStatus: CampaignStatus.SCHEDULED,
    startDate: daysFromNow(10),
    endDate: daysFromNow(40),
    snapshotDate: daysFromNow(9),
    campaignTemplate: {
      name: 'Spring Audit',
      description: 'Who keeps the books, and who may pay from them.',
      auditItems: [{ sourceId: '331', entitlementType: 1 }],
      auditItemFilters: [{ auditItemFilterType: AuditItemFilterType.City, value: 'Oslo' }],
      auditorAnalystType: AnalystType.SPECIFIC_USER,
      auditorDomain: 'HARBOR',
      auditorUserId: 'rita.shaw',
      decisionsConfig: [
        { ...only(1), areCommentsRequired: true, isEvidenceRequired: true },
        { ...only(2) },
      ],
      serverNote: 'Kept by the server.',
    },
  });
  // An import campaign without reviewers, so `reviewerAnalystType` is NONE and `useReviewers` is
  // false; keep the two in step.
  addCampaign({
    id: 303,
    owner: 'owen.park',
    campaignStatus: CampaignStatus.SCHEDULED,
    startDate: daysFromNow(3),
    endDate: daysFromNow(50),
    snapshotDate: daysFromNow(2),
    campaignTemplate: {
      name: 'Contractor Import',
      description: 'The accounts of our contractors, from their own lists.',
      campaignType: CampaignType.IMPORT,
      auditorAnalystType: AnalystType.USER_CERTIFIED,
      reviewerAnalystType: AnalystType.NONE,
      useReviewers: false,
      decisionsConfig: offered(1, 2, 3, 6, 8),
    },
  });
  // Days can be fractions: -2 / 24 puts the end two hours ago. The campaign is paused although its
  // end has passed and all ten assignments are completed.
  addCampaign({
    id: 304,
    owner: 'owen.park',
    campaignStatus: CampaignStatus.PAUSED,
    endDate: daysFromNow(-2 / 24),
    totalAssignments: 10,
    assignmentsCompleted: 10,
    campaignTemplate: { name: 'Badge Review', description: 'Badges for the gates at night.' },
  });
  addCampaign({
    id: 305,
    owner: 'owen.park',
    campaignStatus: CampaignStatus.CLOSED,
    startDate: daysFromNow(-120),
    endDate: daysFromNow(-90),
    snapshotDate: daysFromNow(-121),
    campaignTemplate: { name: 'Old Roles', description: 'Roles that nobody has had for a year.' },
  });
  // The replacement gives the start date seven fractional digits instead of the usual ones, so
  // "10:00:00.123Z" becomes "10:00:00.0001234Z". It needs a fraction followed by Z; without one,
  // the date would stay as it is.
  addCampaign({
    id: 306,
    owner: 'owen.park',
    campaignStatus: CampaignStatus.SNAPSHOT_FAILED,
    startDate: daysFromNow(-1).replace(/\.\d+Z/, '.0001234Z'),
    endDate: daysFromNow(20),
    snapshotDate: daysFromNow(-1),
    snapshotMessage: 'The directory did not answer in time.',
    campaignTemplate: { name: 'Broken Snapshot', description: 'Rights on the cranes.' },
  });
}

/**
 * Takes the single configuration that is offered for a type and turns off `isMultiSelect`. As a
 * constant, it can't be used while the module is still loading above this line; `enter` can use it
 * because it runs later.
 */
const only = (type: 1 | 2) => ({ ...offered(type)[0], isMultiSelect: false });

/**
 * Calls `holder` and `thing` before their declarations, which works only because function
 * declarations are hoisted. The tree includes a disabled role and a folder without children.
 */
export const thingsToAudit: ThingToAuditNode[] = [
  holder('roles', 'Roles', [
    thing(331, 'ROLE', 'Accountant'),
    thing(332, 'ROLE', 'Payroll Admin'),
    { ...thing(333, 'ROLE', 'Old Role'), enabled: false },
  ]),
  holder('privileges', 'Privileges', [thing(341, 'PRIVILEGE', 'VPN')]),
  holder('empty', 'Empty folder', []),
];

/**
 * Makes an enabled, visible leaf. Callers spread the result to change a flag, as for Old Role.
 */
function thing(id: number | string, type: string, name: string): ThingToAuditNode {
  return { id, type, name, children: [], enabled: true, visible: true, deleted: false };
}

/**
 * A folder is a thing of type FOLDER whose empty child list is replaced by the given one.
 */
function holder(id: string, name: string, children: ThingToAuditNode[]) {
  return { ...thing(id, 'FOLDER', name), children };
}

/** Values that exist in the directory, by filter type. */
export const userFilterValues: Partial<Record<string, string[]>> = {
  [AuditItemFilterType.City]: ['Bergen', 'Oslo'],
  [AuditItemFilterType.Department]: ['Finance', 'IT'],
};

/**
 * The columns aren't sorted: their numbers run 1, 3, 2. A column's place comes from
 * `columnNumber`, not from its position in the array.
 */
export const assignmentImports = state((): AssignmentImport[] => [
  {
    id: 351,
    symbolicName: 'June accounts',
    description: 'file',
    columns: [
      { id: 381, columnName: 'User', columnNumber: 1 },
      { id: 383, columnName: 'email', columnNumber: 3 },
      { id: 382, columnName: 'Role', columnNumber: 2 },
    ],
  },
]);

/**
 * These imports have no columns, unlike the one in `assignmentImports`.
 */
export const readyMadeImports: AssignmentImport[] = [
  {
    id: 361,
    symbolicName: 'Payroll app',
    description: 'The accounts of our payroll application.',
    columns: [],
  },
];

/**
 * The definitions name columns in braces, and one can join several, as for the full name.
 * `{EMAIL}` differs in case from the column "email" above, and Role has no definition to offer
 * although a column has that name.
 */
export const agProperties: AGProperty[] = [
  { id: 371, name: 'Full name', required: false, possibleDefinitions: ['{First} {Last}'] },
  { id: 372, name: 'Email', required: true, possibleDefinitions: ['{EMAIL}'] },
  { id: 373, name: 'Role', required: false, possibleDefinitions: [] },
  { id: 374, name: 'User id', required: true, possibleDefinitions: ['{Login}'] },
];

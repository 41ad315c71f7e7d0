/*
 * Fills the shared data with requests that wait for approval, nearly all of them about one user.
 * `requests` describes what is special in each sample, and `enter` adds the common fields and
 * files them in order. Some samples carry an `onApproved` function that changes the user's
 * accounts or roles, others a `refusal` that sets how a decision fails. The people they name must
 * already exist when `enter` runs, because `knownPerson` is called while the list is built.
 */
import { RequestType, RoutableItemType } from '../../src/app/core/constants/request-types.ts';
import { accessesOf } from '../data/access.ts';
import { setDisabled } from '../data/accounts.ts';
import { daysFromNow, NO_EXPIRATION } from '../data/dates.ts';
import { knownPerson } from '../data/people.ts';
import { fileRequest, requestUser } from '../data/requests.ts';
import { enterComplianceRequests } from './compliance-requests.ts';
import { expirations, row, type Sample } from './request-rows.ts';
import { manyGroups, newGroup } from './requested-groups.ts';
import { enterSubmittedRequests } from './submitted-requests.ts';

const { privilege, role, userIdentity: account, group } = RoutableItemType;
/**
 * A function, since people are entered only when the samples run, after this module has been
 * loaded. Looking her up again on each call also finds the current record after the data has been
 * reset.
 */
const tina = () => knownPerson('tina.vale');

/**
 * Each name becomes a request to remove a privilege. These 23 come last in the list and make it
 * long, with IDs from 1023 to 1045.
 */
const removed = [
  'Archive Vault',
  'Badge Printer',
  'Berth Planner',
  'Buoy Monitor',
  'Cargo Manifest',
  'Container Yard',
  'Crew Roster',
  'Customs Ledger',
  'Dock Cameras',
  'Drone Pictures',
  'Fuel Depot',
  'Gate Control',
  'Ice Reports',
  'Lighthouse Console',
  'Mail Archive',
  'Pilot Schedule',
  'Quay Lights',
  'Radar Feed',
  'Salvage Files',
  'Ship Register',
  'Tide Tables',
  'Tug Dispatch',
  'Weather Desk',
];

/** Requests with IDs from 1001. `enter` adds the fields that they have in common. */
const requests = (): Sample[] => [
  {
    row: {
      ...row(RequestType.ADD, privilege, 'Add Privilege', 'VPN Access'),
      read: false,
      flagged: true,
      routableItemId: 77,
    },
    details: {
      route: ['anna.reed', 'olga.park', 'nora.park'],
      verdicts: [
        { isApproved: true, comment: 'She is on call from home.' },
        { isApproved: false, comment: 'Not while she controls the gates.' },
      ],
      conflicts: [
        {
          Name: 'Gate Control',
          BsrPath: 'Harbor/Security/Gates',
          Description: 'Who opens the gates must not reach them from outside.',
          SodConflictAdded: daysFromNow(-90),
        },
      ],
    },
  },
  {
    row: row(RequestType.ADD, role, 'Add Role', 'Crane Operator'),
    details: {
      provisioning: [
        { agentName: 'HARBOR', userName: 'tina.vale', manager: 'Anna Reed' },
        { agentName: '', userName: '', manager: '' },
        { agentName: 'Oracle OID', userName: 'TINA_VALE', manager: 'N/A' },
      ],
      rolePrivileges: ['Crane Console', 'Load Plans', 'Wind Alerts'].map((privilegeName) => ({
        privilegeImageFile: 'key.svg',
        privilegeName,
        resourceName: 'Crane Systems',
        typeText: 'Normal',
        owner: 'Anna Reed',
      })),
    },
    // The role is added only on approval, to the accesses that she has at that time.
    onApproved: () => {
      accessesOf(tina()).roleList.push({ name: 'Crane Operator', expirationDate: NO_EXPIRATION });
    },
  },
  {
    row: row(RequestType.ADD_GROUP, group, 'Create Group', 'Crew'),
    ...newGroup(
      'Crew',
      ['otto.quinn', 'anna.reed'],
      ['tina.vale', 'hugo.ivy', 'iris.jung', 'jon.kane', 'kim.lane', 'zoe.muller'],
      manyGroups(),
    ),
  },
  {
    row: row(RequestType.DISABLE_ACCOUNT, account, 'Disable Account'),
    // Has its counterpart in the "Rehire User" sample, which enables the account again.
    onApproved: () => setDisabled(tina(), true),
  },
  {
    row: row(RequestType.DELETE_ACCOUNT, account, 'Delete Account'),
    // Replaces the whole list, so no account is left after approval.
    onApproved: () => (tina().accounts = []),
  },
  { row: row(RequestType.MOVE_OU, account, 'Move OU') },
  { row: row(RequestType.UPDATE_USER_PROFILE, account, 'Update Profile') },
  { row: row(RequestType.UPDATE_DIRECT_REPORTS, account, 'Update Direct Reports') },
  { row: row(RequestType.WORKFLOW_PARTICIPATION, account, 'Remove Workflow Participation') },
  {
    row: row(RequestType.CHANGE_ACCT_EXPIRATION, account, 'Change Account Expiration'),
    details: { changes: { connectorsIds: expirations() } },
  },
  {
    row: row(
      RequestType.CHANGE_ACCT_EXPIRATION,
      privilege,
      'Change Privilege Expiration',
      'Gate Pass',
    ),
    details: { changes: { connectorsIds: expirations() } },
  },
  {
    row: row(RequestType.REHIRE, account, 'Rehire User'),
    onApproved: () => setDisabled(tina(), false),
  },
  {
    row: {
      ...row(RequestType.RENAME_GROUP, group, 'Rename Group', 'Night Shift'),
      targetUser: undefined,
    },
    details: { group: { name: 'Night Watch' } },
  },
  {
    row: row(RequestType.ADD_GROUP_MEMBER, group, 'Add Group Members', 'Tug Crews'),
    details: { group: { name: 'Tug Crews', members: ['tina.vale', 'walt.zane'].map(knownPerson) } },
  },
  {
    row: row(RequestType.REMOVE_GROUP_OWNER, group, 'Remove Group Owners', 'Pier Safety'),
    details: { group: { name: 'Pier Safety', owners: [tina()] } },
  },
  {
    row: removeRole('Diver'),
    refusal: { responseCode: -1, message: 'This request is locked by another approver.' },
  },
  { row: removeRole('Rigger'), refusal: { status: 403 } },
  { row: removeRole('Surveyor'), codeWithTicket: -5 },
  {
    row: removeRole('Stevedore'),
    refusal: { responseCode: -5, message: 'The decision could not be saved.' },
  },
  { row: { ...removeRole('Ferry Steward'), submitDate: 'some day last week' } },
  { row: removeRole('=1+1') },
  {
    row: {
      ...removeRole('Chart Keeper'),
      description: 'Keeps the charts of the harbor and its approaches. '
        .repeat(1000)
        .slice(0, 40_000),
    },
  },
  ...removed.map((name) => ({ row: row(RequestType.REMOVE, privilege, 'Remove Privilege', name) })),
];

/**
 * IDs depend on the position in the list: a sample inserted in the middle shifts the IDs of all
 * later ones, so new samples fit best at the end.
 */
export default function enter() {
  // `rest` holds what isn't part of the row or details, such as `onApproved`, `refusal` and
  // `codeWithTicket`, and goes to `fileRequest` unchanged.
  for (const [index, { row, details, ...rest }] of requests().entries()) {
    // Other values follow from this. Request 1001 gets the privilege ID 101 if it is about a
    // privilege, and each request is submitted an hour before the previous one: the first two days
    // ago, the 25th three days ago.
    const id = 1001 + index;
    // The sample's `row` is spread last, so its fields win over the common ones. This is how one
    // sample stays unread, and how "Rename Group" clears `targetUser` with an explicit undefined.
    // In the same way, a sample's own `route` replaces the default one. The first 40 requests have
    // two approvers and the last five only one, so the two approvers see lists of different
    // length.
    fileRequest({
      row: {
        id,
        privilegeId: row.itemType === privilege ? id - 900 : 0,
        description: row.name ? `${row.name}, as used at the harbor office` : '',
        justification: 'The work at the pier has changed.',
        submitDate: daysFromNow(-2 - index / 24),
        submittingUser: requestUser('otto.quinn'),
        targetUser: requestUser('tina.vale'),
        read: true,
        ...row,
      },
      approvers: index < 40 ? ['nora.park', 'otto.quinn'] : ['nora.park'],
      details: { route: ['nora.park'], ...details },
      ...rest,
    });
  }
  // These two add further requests of their own, after the ones above have been filed.
  enterComplianceRequests();
  enterSubmittedRequests();
}

/**
 * Gives samples that share a type but differ in how a decision is refused, or in unusual values
 * such as the name "=1+1", a submit date that is no date, or a description of 40,000 characters.
 */
function removeRole(name: string) {
  return row(RequestType.REMOVE, role, 'Remove Role', name);
}

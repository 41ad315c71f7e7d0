/*
 * Files sample requests that wait for approval, one or more for each kind of change: privileges,
 * accounts, groups and profiles. `requests` lists what is special about each one, and
 * `enterComplianceRequests` numbers them by position, fills in the shared fields and passes them
 * to `fileRequest`. Since the IDs come from the order of the list, moving or inserting an entry
 * changes the IDs of those after it.
 */
import { RequestType, RoutableItemType } from '../../src/app/core/constants/request-types.ts';
import { setPresence } from '../cloud/presence.ts';
import { setDisabled } from '../data/accounts.ts';
import { daysFromNow } from '../data/dates.ts';
import { knownPerson } from '../data/people.ts';
import { fileRequest, requestUser } from '../data/requests.ts';
import { expirations, morningIn, row, type Sample } from './request-rows.ts';
import { newGroup } from './requested-groups.ts';

/**
 * Short names for the item types; `userIdentity` is called `account` here.
 */
const { privilege, userIdentity: account, group } = RoutableItemType;

/**
 * These 35 names follow ten special requests, so they get the IDs 1111 to 1145. They make the list
 * long without adding special cases.
 */
const plain =
  `Tide Chart, Anchor Log, Ballast Record, Beacon Map, Bunker Order, Cable Plan, Canal Lock,
  Channel Survey, Current Table, Depth Sounding, Dredge Plan, Fairway Notice, Fender Stock, Ferry Roster,
  Fog Signal, Harbor Due, Hull Report, Jetty Camera, Launch Booking, Mooring Plan, Night Passage, Oil Boom,
  Pilot Ladder, Port Call, Reefer Alarm, River Gauge, Sea Lane, Slipway, Storm Warning, Swell Forecast,
  Towage Order, Traffic Radio, Vessel Track, Wharf Permit, Wreck Register`.split(/,\s+/);

/**
 * Requests with IDs from 1101. `enterComplianceRequests` adds the fields that they have in common.
 */
const requests = (): Sample[] => [
  {
    row: {
      ...addPrivilege('VPN Access'),
      routableItemId: 901,
      privilegeId: 901,
      read: false,
      effectiveDate: morningIn(9),
      accountExpirationDate: morningIn(95),
      description: 'Lets a person reach <b>all harbor systems</b> from outside.',
    },
    details: {
      route: ['nora.park', 'olga.park'],
      verdicts: [{ isApproved: true, comment: 'Agreed until the end of the season.' }],
      provisioning: [{ agentName: 'HARBOR', userName: 'hugo.ivy', manager: 'Anna Reed' }],
      form: {
        FormName: 'Access form',
        Answers: [
          { Name: 'Cost center', Answer: '<p>4410 Pilots' },
          { Name: 'Training completed?', Answer: 'Yes, in November' },
        ],
      },
      conflicts: [
        {
          Name: 'Pilot Schedule, approve changes',
          BsrPath: 'Harbor/Operations/Pilots',
          Description: 'Nobody changes their own watch <i>from outside</i>.',
          SodConflictAdded: daysFromNow(-200),
        },
      ],
    },
  },
  {
    row: {
      ...row(RequestType.DELETE_ACCOUNT, account, 'Delete Account'),
      effectiveDate: morningIn(10),
    },
    details: { schedule: { deleteDate: morningIn(40) } },
  },
  {
    row: {
      ...row(RequestType.DISABLE_ACCOUNT, account, 'Disable Account'),
      targetUser: requestUser('iris.jung'),
    },
    details: { schedule: { isBroken: true } },
    // Disables the same person that the row names as its target. The two are set separately, so
    // change them together.
    onApproved: () => setDisabled(knownPerson('iris.jung'), true),
  },
  { row: row(RequestType.UPDATE_USER_PROFILE, account, 'Update Profile') },
  {
    row: row(RequestType.CHANGE_ACCT_EXPIRATION, privilege, 'Change Privilege Expiration', 'Radio'),
    details: { changes: { connectorsIds: expirations() } },
  },
  {
    row: {
      ...row(RequestType.ADD_GROUP, group, 'Create Group', 'Dock Crew'),
      targetUser: undefined,
    },
    ...newGroup('Dock Crew', ['anna.reed', 'jon.kane'], ['hugo.ivy']),
  },
  {
    row: row(RequestType.RENAME_GROUP, group, 'Rename Group', 'Pilot Pool'),
    details: { group: { name: 'Harbor Pilots' } },
  },
  { row: row(RequestType.UPDATE_DIRECT_REPORTS, account, 'Update Direct Reports') },
  { row: row(RequestType.MOVE_OU, account, 'Move OU') },
  {
    row: addPrivilege('Lock Keeper Console'),
    refusal: { responseCode: -1, message: 'This request was already decided.' },
  },
  ...plain.map((name) => ({ row: addPrivilege(`${name} Access`) })),
];

/**
 * Adds the requests that Olga Park or Paul Quinn must approve. Paul Quinn has the first request
 * open.
 */
export function enterComplianceRequests() {
  // `rest` carries everything besides the row and the details, such as `refusal` and `onApproved`,
  // on to `fileRequest` unchanged.
  for (const [index, { row, details, ...rest }] of requests().entries()) {
    // The first request must stay first: the presence entry below refers to it by the fixed ID
    // 1101.
    const id = 1101 + index;
    // The row's own fields come last and replace the defaults, even with undefined, which is how
    // Create Group loses its target user. A privilege ID is derived from the request ID, as in
    // 1105 - 900 = 205, but the first request brings its own, 901. Each request is an eighth of a
    // day older than the one before: index 0 is one day old, and index 8 two days. Likewise, a
    // route in `details` replaces the default one.
    fileRequest({
      row: {
        id,
        privilegeId: row.itemType === privilege ? id - 900 : 0,
        description: row.name ? `${row.name}, as used by the pilots` : '',
        justification: 'The pilots have a new watch plan.',
        submitDate: daysFromNow(-1 - index / 8),
        submittingUser: requestUser('anna.reed'),
        targetUser: requestUser('hugo.ivy'),
        read: true,
        ...row,
      },
      approvers: ['olga.park', 'paul.quinn'],
      details: { route: ['olga.park'], ...details },
      ...rest,
    });
  }
  // The viewers of a request are stored separately for each host name of the server.
  for (const host of ['localhost', '127.0.0.1']) setPresence(host, 1101, 'paul.quinn', true);
}

/**
 * Shortens the most frequent kind of row, a request to add a privilege.
 */
function addPrivilege(name: string) {
  return row(RequestType.ADD, privilege, 'Add Privilege', name);
}

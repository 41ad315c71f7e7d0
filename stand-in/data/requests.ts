import type {
  ApproverRequest,
  RequestUser,
} from '../../src/app/core/api/approver/request-record.ts';
import { RequestKind, RequestType } from '../../src/app/core/vocabulary/request-types.ts';
import { state } from '../state.ts';
import { findPerson } from './people.ts';

const HOUR = 3600_000;
/** What is routed: `itemType`. */
const [privilege, role, account, group] = [0, 2, 4, 6];
const never = '0001-01-01T00:00:00.000+00:00';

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

/** From number 1001 on. What they don't say is the same for all, see below. */
const samples = (): Sample[] => [
  {
    ...sample(RequestType.ADD, privilege, 'Add Privilege', 'VPN Access'),
    read: false,
    flagged: true,
    routableItemId: 77,
  },
  sample(RequestType.ADD, role, 'Add Role', 'Crane Operator'),
  sample(RequestType.ADD_GROUP, group, 'Create Group', 'Crew'),
  sample(RequestType.DISABLE_ACCOUNT, account, 'Disable Account'),
  sample(RequestType.DELETE_ACCOUNT, account, 'Delete Account'),
  sample(RequestType.MOVE_OU, account, 'Move OU'),
  sample(RequestType.UPDATE_USER_PROFILE, account, 'Update Profile'),
  sample(RequestType.UPDATE_DIRECT_REPORTS, account, 'Update Direct Reports'),
  sample(RequestType.WORKFLOW_PARTICIPATION, account, 'Remove Workflow Participation'),
  sample(RequestType.CHANGE_ACCT_EXPIRATION, account, 'Change Account Expiration'),
  sample(RequestType.CHANGE_ACCT_EXPIRATION, privilege, 'Change Privilege Expiration', 'Gate Pass'),
  sample(RequestType.REHIRE, account, 'Rehire User'),
  {
    ...sample(RequestType.RENAME_GROUP, group, 'Rename Group', 'Night Shift'),
    targetUser: undefined,
  },
  sample(RequestType.ADD_GROUP_MEMBER, group, 'Add Group Members', 'Tug Crews'),
  sample(RequestType.REMOVE_GROUP_OWNER, group, 'Remove Group Owners', 'Pier Safety'),
  sample(RequestType.REMOVE, role, 'Remove Role', 'Diver'),
  sample(RequestType.REMOVE, role, 'Remove Role', 'Rigger'),
  sample(RequestType.REMOVE, role, 'Remove Role', 'Surveyor'),
  sample(RequestType.REMOVE, role, 'Remove Role', 'Stevedore'),
  {
    ...sample(RequestType.REMOVE, role, 'Remove Role', 'Ferry Steward'),
    submitDate: 'some day last week',
  },
  sample(RequestType.REMOVE, role, 'Remove Role', '=1+1'),
  {
    ...sample(RequestType.REMOVE, role, 'Remove Role', 'Chart Keeper'),
    description: 'Keeps the charts of the harbor and its approaches. '
      .repeat(1000)
      .slice(0, 40_000),
  },
  ...removed.map((name) => sample(RequestType.REMOVE, privilege, 'Remove Privilege', name)),
];

const kinds: Partial<Record<number, RequestKind>> = {
  [RequestType.ADD_GROUP]: RequestKind.CreateGroup,
  [RequestType.DISABLE_ACCOUNT]: RequestKind.DisableAccount,
  [RequestType.DELETE_ACCOUNT]: RequestKind.DeleteAccount,
  [RequestType.MOVE_OU]: RequestKind.MoveOU,
  [RequestType.UPDATE_USER_PROFILE]: RequestKind.UpdateProfile,
  [RequestType.UPDATE_DIRECT_REPORTS]: RequestKind.DirectReports,
  [RequestType.WORKFLOW_PARTICIPATION]: RequestKind.WorkflowParticipation,
  [RequestType.CHANGE_ACCT_EXPIRATION]: RequestKind.ChangeAccountExpiration,
  [RequestType.REHIRE]: RequestKind.Rehire,
  [RequestType.RENAME_GROUP]: RequestKind.RenameGroup,
  [RequestType.ADD_GROUP_MEMBER]: RequestKind.AddGroupMember,
  [RequestType.REMOVE_GROUP_OWNER]: RequestKind.RemoveGroupOwner,
};

type Sample = Partial<ApproverRequest> & ReturnType<typeof sample>;

function sample(type: RequestType, itemType: number, typeFriendlyName: string, name?: string) {
  const vondRequestType =
    kinds[type] ?? (itemType === role ? RequestKind.Role : RequestKind.Privilege);
  const targetGroup = itemType === group && name ? { groupName: name } : undefined;
  return { type, itemType, vondRequestType, typeFriendlyName, name, targetGroup };
}

function user(userId: string): RequestUser {
  const { domain, displayName, email } = findPerson(userId)!;
  return { domain, userId, displayName, email };
}

/** What waits for a decision, the newest first. */
export const pendingRequests = state(() => {
  const newest = Date.now() - 48 * HOUR;
  return samples().map((sample, index): ApproverRequest => {
    const id = 1001 + index;
    return {
      id,
      privilegeId: sample.itemType === privilege ? id - 900 : 0,
      description: sample.name ? `${sample.name}, as used at the harbor office` : '',
      justification: 'The work at the pier has changed.',
      status: 0,
      submitDate: new Date(newest - index * HOUR).toISOString(),
      effectiveDate: never,
      accountExpirationDate: never,
      submittingUser: user('otto.quinn'),
      targetUser: user('tina.vale'),
      read: true,
      flagged: false,
      ...sample,
    };
  });
});

/** Who has to decide which of them. */
export function pendingOf(userId: string) {
  const last = { 'nora.park': 1045, 'otto.quinn': 1040 }[userId] ?? 0;
  return pendingRequests().filter(({ id }) => id <= last);
}

export function findRequest(id: string | number) {
  return pendingRequests().find((request) => request.id === Number(id));
}

/** Takes decided requests off everybody's list. */
export function settle(ids: number[]) {
  const pending = pendingRequests();
  for (const id of ids) {
    const index = pending.findIndex((request) => request.id === id);
    if (index >= 0) pending.splice(index, 1);
  }
}

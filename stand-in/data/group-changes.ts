/*
 * Describes changes to groups as objects, and either makes them at once or files them as requests.
 * Functions such as `renaming` and `nesting` return a `GroupChange` without touching the group;
 * its `apply` does the work later. `changeOrFile` runs `apply` directly for an administrator, or
 * hands it to `fileRequest` to run on approval. Faults of the whole list are checked first, so a
 * refused list changes no group and files no request.
 */
import type { ActionReply } from '../../src/app/core/http/outcome.ts';
import {
  RequestKind,
  RequestType,
  RoutableItemType,
} from '../../src/app/core/constants/request-types.ts';
import { ReturnCode } from '../../src/app/core/constants/return-codes.ts';
import { isNever, NO_EXPIRATION } from './dates.ts';
import { allGroups, deleteGroup, type Group } from './groups.ts';
import type { Person } from './person.ts';
import { fileRequest, requestUser, type Decision, type Details } from './requests.ts';

/** A change to a group. It's made immediately, or after its request is approved. */
export interface GroupChange {
  kind: keyof typeof kinds;
  /** Current name of the group. */
  name: string;
  /** Requested values that approvers see. */
  asked?: Partial<Details['group']>;
  /** Reason why the change is impossible. Undefined if it's possible. */
  fault?: string;
  /**
   * Makes the change. It reads the group's owners, members or nested groups when it runs, so it
   * builds on changes made between request and approval.
   */
  apply: (decision?: Decision) => void;
}

/**
 * Request type and kind of each change. The keys are also filed as `typeFriendlyName`, so
 * rewording a key changes the text in requests.
 */
const kinds = {
  'Create Group': [RequestType.ADD_GROUP, RequestKind.CreateGroup],
  'Rename Group': [RequestType.RENAME_GROUP, RequestKind.RenameGroup],
  'Delete Group': [RequestType.DELETE_GROUP, RequestKind.DeleteGroup],
  'Change Group Expiration': [RequestType.CHANGE_GROUP_EXPIRATION, RequestKind.ChangeGroupExp],
  'Add Group Owners': [RequestType.ADD_GROUP_OWNER, RequestKind.AddGroupOwner],
  'Remove Group Owners': [RequestType.REMOVE_GROUP_OWNER, RequestKind.RemoveGroupOwner],
  'Add Group Members': [RequestType.ADD_GROUP_MEMBER, RequestKind.AddGroupMember],
  'Remove Group Members': [RequestType.REMOVE_GROUP_MEMBER, RequestKind.RemoveGroupMember],
} as const;

export const groupIsGone = {
  responseCode: ReturnCode.ACCESS_DENIED,
  message: 'The group could not be found.',
};

export function badValue(message: string) {
  return { responseCode: ReturnCode.BAD_PARAMETER_VALUE, message };
}

export function isGroupAdmin(userId: string) {
  return userId === 'nora.park';
}

/**
 * Makes all changes if the user acts as an administrator, or files a request for each of them. If
 * one change is impossible, refuses all.
 */
export function changeOrFile(
  userId: string,
  { asAdmin, justification }: { asAdmin?: boolean; justification?: string },
  changes: GroupChange[],
): ActionReply {
  // Being an administrator isn't enough to skip requests: without `asAdmin`, an administrator's
  // changes are filed like those of other users.
  if (asAdmin && !isGroupAdmin(userId)) {
    const message = 'Only administrators may change groups without a request.';
    return { responseCode: ReturnCode.ACCESS_DENIED, message };
  }
  if (asAdmin) return changeAtOnce(changes);
  // Requests are filed only if there is no refusal. An empty list is refused too, so there is at
  // least one ID here. Three changes file three requests, but the reply contains only the ID of
  // the first.
  return (
    refusalOf(changes) ?? {
      responseCode: 1,
      ticketId: changes.map((change) => file(userId, change, justification)).at(0),
    }
  );
}

/**
 * Needs only `fault` and `apply`, so callers can also pass actions that have no kind or name.
 */
export function changeAtOnce(changes: Pick<GroupChange, 'fault' | 'apply'>[]): ActionReply {
  const refusal = refusalOf(changes);
  if (refusal) return refusal;
  for (const { apply } of changes) apply();
  return { responseCode: 0 };
}

function refusalOf(changes: Pick<GroupChange, 'fault'>[]) {
  // Reports the first fault in list order and ignores later ones.
  const fault = changes.length ? changes.find((one) => one.fault)?.fault : 'Nothing was selected.';
  return fault ? badValue(fault) : undefined;
}

function file(userId: string, { kind, name, asked, apply }: GroupChange, justification = '') {
  const [type, vondRequestType] = kinds[kind];
  // The row and `targetGroup` keep the current name, while `asked` can replace the name in
  // `details`. If "Crew" is to become "Dock", the row says "Crew" and the details say "Dock".
  return fileRequest({
    row: {
      ...{ type, vondRequestType, name, justification },
      itemType: RoutableItemType.group,
      typeFriendlyName: kind,
      submittingUser: requestUser(userId),
      targetGroup: { groupName: name },
    },
    approvers: ['nora.park', 'otto.quinn'],
    details: { canOverrideGroupName: kind === 'Create Group', group: { name, ...asked } },
    onApproved: apply,
  }).row.id;
}

/**
 * Returns the reason why a group can't have this name, or undefined if it can. Ignores the current
 * name of the group `own`.
 */
export function faultOfName(name = '', own?: Group) {
  const wanted = name.trim().toLowerCase();
  if (!wanted) return 'A group needs a name.';
  // Skipping `own` lets a group keep its name or change only its capitals, such as "crew" to
  // "Crew". For a new group, `own` is undefined and every group counts.
  const taken = allGroups().find((group) => group !== own && group.name.toLowerCase() === wanted);
  return taken && `A group named ${taken.name} already exists.`;
}

export function renaming(group: Group, name = ''): GroupChange {
  const fault = faultOfName(name, group);
  const apply = () => (group.name = name);
  // `group.name` is read now, so the request keeps the name that the group had when the change was
  // built.
  return { kind: 'Rename Group', name: group.name, asked: { name }, fault, apply };
}

export function deleting(group: Group): GroupChange {
  return { kind: 'Delete Group', name: group.name, apply: () => deleteGroup(group) };
}

export function expiring(group: Group, expirationDate = ''): GroupChange {
  // An empty date, or one from the year 1, means that the group never expires. It's then stored as
  // `NO_EXPIRATION`, which parses as a valid date and so causes no fault. Text such as "soon"
  // can't be parsed and is refused.
  const hasExpiration = !isNever(expirationDate);
  const expirationDateTime = hasExpiration ? expirationDate : NO_EXPIRATION;
  return {
    kind: 'Change Group Expiration',
    name: group.name,
    asked: { expirationDate: expirationDateTime },
    fault: Number.isNaN(Date.parse(expirationDateTime)) ? "This isn't a valid date." : undefined,
    // Sets both fields together, because the flag and the date must agree.
    apply: () => Object.assign(group, { hasExpiration, expirationDateTime }),
  };
}

export function addingOwners(group: Group, owners: Person[]): GroupChange {
  // Existing owners stay in front, because the first one is the primary owner. The set drops
  // people who already are owners.
  const apply = () => (group.owners = [...new Set([...group.owners, ...owners])]);
  return { kind: 'Add Group Owners', name: group.name, asked: { owners }, apply };
}

export function removingOwners(group: Group, owners: Person[]): GroupChange {
  // False for a group without owners, unless `owners` itself contains `undefined`.
  const takesPrimary = owners.includes(group.owners[0]);
  return {
    kind: 'Remove Group Owners',
    name: group.name,
    asked: { owners },
    fault: takesPrimary ? `The primary owner of ${group.name} can't be removed.` : undefined,
    apply: () => (group.owners = group.owners.filter((owner) => !owners.includes(owner))),
  };
}

export function addingMembers(group: Group, members: Person[]): GroupChange {
  // Replaces the set instead of extending it, so a reference to the old set doesn't see the new
  // members. `removingMembers` modifies the current set.
  const apply = () => (group.members = new Set([...group.members, ...members]));
  return { kind: 'Add Group Members', name: group.name, asked: { members }, apply };
}

export function removingMembers(group: Group, members: Person[]): GroupChange {
  // Deleting someone who isn't a member has no effect, so this needs no fault.
  const apply = () => members.forEach((member) => group.members.delete(member));
  return { kind: 'Remove Group Members', name: group.name, asked: { members }, apply };
}

/**
 * Can add and remove groups in one change, which then counts as an addition; `asked` lists both
 * together. Only direct membership in itself is refused. Longer circles are possible, and
 * groups.spec.ts expects `groupsOf` to cope with them.
 */
export function nesting(group: Group, added: Group[], removed: Group[]): GroupChange {
  return {
    kind: added.length ? 'Add Group Members' : 'Remove Group Members',
    name: group.name,
    asked: { memberships: [...added, ...removed] },
    fault: added.includes(group) ? `${group.name} can't be a member of itself.` : undefined,
    // Additions come first, so a group in both lists ends up removed.
    apply: () => {
      for (const inner of added) group.nested.add(inner);
      for (const inner of removed) group.nested.delete(inner);
    },
  };
}

/** Returns the groups with these GUIDs. Ignores unknown GUIDs. */
export function groupsNamed(named: { objectGUID: string }[] = []) {
  // Keeps the order of the request, and returns a group twice if its GUID is given twice.
  return named.flatMap(({ objectGUID }) => allGroups().filter(({ guid }) => guid === objectGUID));
}

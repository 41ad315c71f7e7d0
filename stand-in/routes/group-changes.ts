/*
 * Changes existing groups: names, owners, members, nesting, expiration and deletion. Each route
 * first finds its groups, then builds a `GroupChange` for each one, and leaves checking and
 * applying to `changeAtOnce` or `changeOrFile`. The PATCH routes for a single group use the
 * former, while the multiselect and connector routes use the latter and pass on the user and the
 * body. If a group can't be found, the request ends before a change is built.
 */
import type { UserReference } from '../../src/app/core/api/users/user-record.ts';
import {
  addingMembers,
  addingOwners,
  badValue,
  changeAtOnce,
  changeOrFile,
  deleting,
  expiring,
  groupIsGone,
  groupsNamed,
  nesting,
  removingMembers,
  removingOwners,
  renaming,
  type GroupChange,
} from '../data/group-changes.ts';
import { peopleNamed } from '../data/group-people.ts';
import { findGroup, type Group } from '../data/groups.ts';
import { route } from '../router.ts';

const GR = '/vond/api/gr';

/** Fields of all requests that change groups. Each request contains only some of them. */
interface Body extends Partial<
  Record<`list${string}To${'Add' | 'Remove'}`, UserReference[] | undefined>
> {
  asAdmin?: boolean;
  justification?: string;
  name?: string;
  description?: string;
  email?: string;
  hasExpiration?: boolean;
  expirationDate?: string;
  expirationDateTime?: string;
  primaryOwner?: UserReference | null;
  ownerGuids?: string[];
  memberGuids?: string[];
  groupIds?: string[];
  groupIDs?: string[];
  grEventType?: number;
}

/**
 * Builds a change from the group and the request, and returns it for the caller to hand on.
 */
type Change = (group: Group, body: Body) => GroupChange;

/**
 * The keys are also path segments: the routes below are made from them, so renaming a key changes
 * a URL, and a new entry adds a route.
 */
const changesOfOne: Record<string, Change> = {
  renamegroup: (group, { name }) => renaming(group, name),
  deletegroup: deleting,
  changegroupexpiration: (group, { expirationDate }) => expiring(group, expirationDate),
  addgroupowner: (group, { ownerGuids }) => addingOwners(group, peopleNamed(ownerGuids)),
  removegroupowner: (group, { ownerGuids }) => removingOwners(group, peopleNamed(ownerGuids)),
  addgroupmember: (group, { memberGuids }) => addingMembers(group, peopleNamed(memberGuids)),
  removegroupmember: (group, { memberGuids }) => removingMembers(group, peopleNamed(memberGuids)),
};

/** Changes to several groups, by `grEventType`. */
const changesOfMany = {
  0: (group, body) =>
    nesting(
      group,
      groupsNamed(body.listMembershipGuidsToAdd),
      groupsNamed(body.listMembershipGuidsToRemove),
    ),
  4: (group, body) => addingOwners(group, peopleNamed(body.listOwnerGuidsToAdd)),
  5: (group, body) => removingOwners(group, peopleNamed(body.listOwnerGuidsToRemove)),
  7: (group, body) => addingMembers(group, peopleNamed(body.listMemberGuidsToAdd)),
  8: (group, body) => removingMembers(group, peopleNamed(body.listMemberGuidsToRemove)),
} satisfies Record<number, Change>;

/** Routes that change existing groups. */
export default [
  patch('owners', (group, body) => [
    changesOfMany[4](group, body),
    changesOfMany[5](group, body),
    properties(group, body),
  ]),
  patch('members', (group, body) => [changesOfMany[7](group, body), changesOfMany[8](group, body)]),
  patch('groupMembers', (group, body) => [
    nesting(group, groupsNamed(body.listGroupsToAdd), groupsNamed(body.listGroupsToRemove)),
  ]),

  route('PATCH', `${GR}/group/multiselect`, ({ userId, body: sent }) => {
    const body = sent as Body;
    // One missing group refuses the whole request, so the remaining groups aren't changed on their
    // own.
    const groups = allOf(body.groupIDs);
    if (!groups) return groupIsGone;
    // Type 0 is valid, so only a missing type is replaced, by -1, which has no entry. Missing and
    // unknown types then get the same answer.
    const change = (changesOfMany as Partial<Record<number, Change>>)[body.grEventType ?? -1];
    if (!change) return badValue('This kind of change is unknown.');
    const changes = groups.map((group) => change(group, body));
    return changeOrFile(userId, body, changes);
  }),

  ...Object.keys(changesOfOne).map((action) => inConnector(action, ':groupId')),
  inConnector('deletegroup', 'multiple'),
  inConnector('changegroupexpiration', 'multiple'),
];

/**
 * Returns a route that changes one group. `changes` may return several parts, such as added
 * owners, removed owners and properties, which are handed over as one list. Parts need only
 * `fault` and `apply`, because `properties` returns nothing else.
 */
function patch(
  list: string,
  changes: (group: Group, body: Body) => Pick<GroupChange, 'fault' | 'apply'>[],
) {
  return route('PATCH', `${GR}/group/:groupId/${list}`, ({ params, body }) => {
    const group = findGroup((params as { groupId: string }).groupId);
    return group ? changeAtOnce(changes(group, body as Body)) : groupIsGone;
  });
}

function inConnector(action: string, end: ':groupId' | 'multiple') {
  return route('POST', `${GR}/connectors/:connectorId/${action}/${end}`, (call) => {
    const body = call.body as Body;
    const { connectorId, groupId } = call.params as { connectorId: string; groupId?: string };
    // Paths that end in `multiple` have no `groupId`, so the IDs come from the body instead.
    const groups = allOf(groupId ? [groupId] : body.groupIds);
    if (!groups) return groupIsGone;
    // Path parameters are strings, hence the conversion. A single group of another connector
    // refuses the request for all of them.
    const stranger = groups.find((group) => group.connectorId !== Number(connectorId));
    if (stranger) return badValue(`${stranger.name} belongs to another connector.`);
    const changes = groups.map((group) => changesOfOne[action](group, body));
    return changeOrFile(call.userId, body, changes);
  });
}

/** Returns the groups with these IDs, or undefined if one of them no longer exists. */
function allOf(groupIds: string[] = []) {
  // Unknown IDs add nothing to the list, so a shorter result reveals them: two IDs with one group
  // gone give one group, and 1 differs from 2. No IDs give an empty array, which is truthy and so
  // doesn't count as a missing group.
  const groups = groupIds.flatMap((id) => findGroup(id) ?? []);
  return groups.length === groupIds.length ? groups : undefined;
}

/**
 * Returns a change of the group's properties. Empty values change nothing. The expiration date
 * isn't checked, so it can be in the past.
 */
function properties(group: Group, body: Body) {
  const { description, email, hasExpiration = false, expirationDateTime } = body;
  const primary = peopleNamed(body.primaryOwner ? [body.primaryOwner] : []);
  // Tests only an address that was sent. It needs one @, a dot after it, and no spaces.
  const isBad = email && !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email);
  return {
    fault: isBad ? 'The e-mail address is not valid.' : undefined,
    // Nothing is written until this runs, so a fault can still stop the change.
    apply: () => {
      if (description) group.description = description;
      if (email) group.email = email;
      // Sets both fields together. A date sent with `hasExpiration` false switches the expiration
      // off for a group that has one, and changes nothing for a group without.
      if (expirationDateTime && (hasExpiration || group.hasExpiration)) {
        Object.assign(group, { hasExpiration, expirationDateTime });
      }
      // Puts the primary owner first. A Set keeps the first of equal entries, so a repeated one
      // further back is dropped. Without a primary owner, the order stays.
      group.owners = [...new Set([...primary, ...group.owners])];
    },
  };
}

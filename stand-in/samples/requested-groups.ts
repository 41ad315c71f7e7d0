import { NO_EXPIRATION } from '../data/dates.ts';
import { addGroup, allGroups, knownGroup, type Group } from '../data/groups.ts';
import { knownPerson } from '../data/people.ts';
import type { Filing } from '../data/requests.ts';

/**
 * Returns the details of a request for a new group, and the function that creates the group after
 * approval.
 */
export function newGroup(
  name: string,
  owners: string[],
  members: string[],
  memberships: Group[] = [],
): Pick<Filing, 'details' | 'onApproved'> {
  const group = {
    name,
    memberships,
    expirationDate: NO_EXPIRATION,
    owners: owners.map(knownPerson),
    members: members.map(knownPerson),
    place: { groupType: 3, container: 'harbor.test/Staff' },
  };
  return {
    details: { canOverrideGroupName: true, group },
    onApproved: ({ GroupName }) => {
      addGroup({ name: GroupName || name, owners, members }).nested = new Set(memberships);
    },
  };
}

/** Returns enough groups for three pages. Users can manage only the first group. */
export function manyGroups() {
  return [knownGroup('502'), ...allGroups().filter(({ isGssManagedGroup }) => !isGssManagedGroup)];
}

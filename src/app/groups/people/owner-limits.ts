import type { UserRow } from '../../core/api/users/user-record';
import { MessageConstants } from '../../core/constants/message-constants';

export const MIN_OWNERS = 2;
export const MAX_OWNERS = 100;

/** Number and GUIDs of all owners of a group, from a response without a search text. */
export interface OwnerCounts {
  ownersCount?: number;
  ownerGUIDs?: string[];
}

function ownerCount({ ownerGUIDs = [], ownersCount = ownerGUIDs.length }: OwnerCounts) {
  return ownersCount;
}

/**
 * Returns an error message if adding these users would exceed the maximum number of owners. Users
 * who are already owners aren't counted twice. If several groups are selected, owners of these
 * groups can be added, too.
 */
export function maxOwnersError(owners: OwnerCounts, added: UserRow[]) {
  const newOwners = added.filter(({ objectGUID = '' }) => !owners.ownerGUIDs?.includes(objectGUID));
  return ownerCount(owners) + newOwners.length > MAX_OWNERS
    ? MessageConstants.ONE_HUNDRED_OWNERS_RESTRICTION_MODIFY_GROUP
    : undefined;
}

/** Returns an error message if too few owners would remain after removing these users. */
export function minOwnersError(owners: OwnerCounts, removed: UserRow[]) {
  return ownerCount(owners) - removed.length < MIN_OWNERS
    ? MessageConstants.TWO_OWNERS_RESTRICTION_MINIMUM_MODIFY_GROUP
    : undefined;
}

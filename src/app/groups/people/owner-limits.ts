import type { UserRow } from '../../core/api/users/user-record';
import { MessageConstants } from '../../core/constants/message-constants';

export const MIN_OWNERS = 2;
export const MAX_OWNERS = 100;

/** All of a group's owners, as a reply without a search text tells them. */
export interface OwnerCounts {
  ownersCount?: number;
  ownerGUIDs?: string[];
}

function ownerCount({ ownerGUIDs = [], ownersCount = ownerGUIDs.length }: OwnerCounts) {
  return ownersCount;
}

/** Why these can't be added, if so. Owners from pages that weren't loaded are offered too, and count once. */
export function maxOwnersError(owners: OwnerCounts, added: UserRow[]) {
  const newOwners = added.filter(({ objectGUID = '' }) => !owners.ownerGUIDs?.includes(objectGUID));
  return ownerCount(owners) + newOwners.length > MAX_OWNERS
    ? MessageConstants.ONE_HUNDRED_OWNERS_RESTRICTION_MODIFY_GROUP
    : undefined;
}

/** Why these can't be removed, if so. */
export function minOwnersError(owners: OwnerCounts, removed: UserRow[]) {
  return ownerCount(owners) - removed.length < MIN_OWNERS
    ? MessageConstants.TWO_OWNERS_RESTRICTION_MINIMUM_MODIFY_GROUP
    : undefined;
}

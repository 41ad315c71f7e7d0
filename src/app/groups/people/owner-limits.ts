import type { UserRow } from '../../core/api/users/user-record';
import { MessageConstants } from '../../core/constants/message-constants';

export const FEWEST_OWNERS = 2;
export const MOST_OWNERS = 100;

/** All of a group's owners, as a reply without a search text tells them. */
export interface Owners {
  ownersCount?: number;
  ownerGUIDs?: string[];
}

function countOf({ ownerGUIDs = [], ownersCount = ownerGUIDs.length }: Owners) {
  return ownersCount;
}

/** Why these can't be added, if so. Owners from pages that weren't loaded are offered too, and count once. */
export function tooManyOwners(owners: Owners, added: UserRow[]) {
  const fresh = added.filter(({ objectGUID = '' }) => !owners.ownerGUIDs?.includes(objectGUID));
  return countOf(owners) + fresh.length > MOST_OWNERS
    ? MessageConstants.ONE_HUNDRED_OWNERS_RESTRICTION_MODIFY_GROUP
    : undefined;
}

/** Why these can't be removed, if so. */
export function tooFewOwners(owners: Owners, removed: UserRow[]) {
  return countOf(owners) - removed.length < FEWEST_OWNERS
    ? MessageConstants.TWO_OWNERS_RESTRICTION_MINIMUM_MODIFY_GROUP
    : undefined;
}

import { computed } from '@angular/core';
import { guidOf, groupTypes, type GroupRecord } from '../../core/api/groups/group-record';
import type { UserRow } from '../../core/api/users/user-record';
import { pictureUrl } from '../../core/formats/data-url';
import { nameOf } from '../../shared/people/person-name';

/** Texts and picture for displaying a user or group. */
export interface PartyDisplay {
  name: string;
  details: readonly (string | undefined)[];
  /** Profile picture of a user. Groups have an `icon` instead. */
  picture?: string;
  icon?: string;
}

/** A user or group that was selected as auditor or reviewer. */
export interface Party extends PartyDisplay {
  /** ID of a user, or name of a group. */
  id: string;
  domain?: string;
  guid: string;
}

/**
 * User or group that has the other role. While an auditor is being selected, this is the reviewer,
 * and vice versa. There is no GUID, because the server doesn't return it for existing campaigns.
 */
export type OtherParty = { [Field in 'id' | 'domain']?: string | null };

/** Returns the list without `taken`, the user or group that already has the other role. */
export function withoutOtherParty<Row, List>(
  list: List & { rows: () => readonly Row[] },
  partyOf: (row: Row) => Party,
  taken: () => OtherParty | undefined,
) {
  const isFree = (row: Row) => {
    const { id, domain } = partyOf(row);
    return id !== taken()?.id || domain !== taken()?.domain;
  };
  return { ...list, rows: computed(() => list.rows().filter(isFree)) };
}

export function userToParty(user: UserRow): Party {
  const { userId, domain, email, objectGUID: guid = '' } = user;
  const look = { name: nameOf(user), details: [userId, email], picture: pictureUrl(user.image) };
  return { id: userId, domain, guid, ...look };
}

export function groupToParty(group: GroupRecord): Party {
  const { name, domain, description, groupTypeFriendlyName, groupType } = group;
  const icon = groupTypes[groupType]?.image ?? '';
  const details = [description, [groupTypeFriendlyName, domain].filter(Boolean).join(', ')];
  return { id: name, domain, guid: guidOf(group), name, details, icon };
}

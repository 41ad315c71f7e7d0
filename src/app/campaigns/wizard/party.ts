import { computed } from '@angular/core';
import { guidOf, groupTypes, type GroupRecord } from '../../core/api/groups/group-record';
import type { UserRow } from '../../core/api/users/user-record';
import { pictureUrl } from '../../core/formats/data-url';
import { nameOf } from '../../shared/people/person-name';

/** A person or a group as lists and cards show them. */
export interface PartyDisplay {
  name: string;
  details: readonly (string | undefined)[];
  /** Of a person. */
  picture?: string;
  /** Of a group. */
  icon?: string;
}

/** The person or group that audits or reviews. */
export interface Party extends PartyDisplay {
  /** A person's user id, a group's name. */
  id: string;
  domain?: string;
  /** Empty where it isn't known. */
  guid: string;
}

/** Who has the other role already. Of somebody who got it at another time, no GUID is known. */
export type OtherParty = { [Field in 'id' | 'domain']?: string | null };

/** The list without them. */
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

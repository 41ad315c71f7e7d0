import { groupTypes, type GroupRecord } from '../../../core/api/groups/group-record';

/** By what memberships can be sorted. They start with the first. */
export const groupParamNames = [
  { text: 'Group Type', value: 'groupTypeFriendlyName' },
  { text: 'Name', value: 'name' },
  { text: 'Expiration Date', value: 'expirationDateTimeLocal' },
  { text: 'Member Number', value: 'memberCount' },
] as const;
export type GroupParam = (typeof groupParamNames)[number];

/** Groups that hold a text in their name or description, in any letter case. */
export function userMemberships(groups: GroupRecord[], text: string) {
  const wanted = text.toLowerCase();
  return groups.filter(({ name, description }) =>
    [name, description].some((each) => (each ?? '').toLowerCase().includes(wanted)),
  );
}

/** The latest date first, else the smallest number or text first. */
export function sortMemberships(groups: GroupRecord[], { value: field }: GroupParam) {
  const keyOf = (group: GroupRecord) => {
    if (field === 'expirationDateTimeLocal') return -(Date.parse(group[field] ?? '') || 0);
    return field === 'memberCount' ? (group[field] ?? 0) : (group[field] ?? '').toUpperCase();
  };
  return groups
    .map((group) => ({ group, key: keyOf(group) }))
    .sort((one, other) => (one.key < other.key ? -1 : Number(one.key > other.key)))
    .map(({ group }) => group);
}

/** Older servers number the first kind 0 here. */
export function imageOfGroup({ groupType }: GroupRecord) {
  return groupTypes[groupType || 1]?.image;
}

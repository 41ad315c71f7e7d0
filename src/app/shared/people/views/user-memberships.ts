import { groupTypes, type GroupRecord } from '../../../core/api/groups/group-record';

/** Options for sorting memberships. The first one is selected by default. */
export const groupParamNames = [
  { text: 'Group Type', value: 'groupTypeFriendlyName' },
  { text: 'Name', value: 'name' },
  { text: 'Expiration Date', value: 'expirationDateTimeLocal' },
  { text: 'Member Number', value: 'memberCount' },
] as const;
export type GroupParam = (typeof groupParamNames)[number];

export function userMemberships(groups: GroupRecord[], text: string) {
  const wanted = text.toLowerCase();
  return groups.filter(({ name, description }) =>
    [name, description].some((each) => (each ?? '').toLowerCase().includes(wanted)),
  );
}

/** Sorts groups by a field: dates in descending order, numbers and texts in ascending order. */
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

/**
 * Returns the picture for a group's type. Older servers return 0 instead of 1 for the first type.
 */
export function imageOfGroup({ groupType }: GroupRecord) {
  return groupTypes[groupType || 1]?.image;
}

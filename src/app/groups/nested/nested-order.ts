import { computed, linkedSignal, signal } from '@angular/core';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import { isNeverDate } from '../../core/formats/dates';
import type { PagedList } from '../../shared/list/paged-list';

type Compare = (one: ManagedGroup, other: ManagedGroup) => number;

const byText =
  (field: 'name' | 'groupTypeFriendlyName'): Compare =>
  (one, other) =>
    (one[field] ?? '').localeCompare(other[field] ?? '', 'en', { sensitivity: 'accent' });

/**
 * Returns the expiration as a timestamp. For groups that never expire, returns a number that is
 * higher than all timestamps.
 */
const expirationTime = ({ hasExpiration, expirationDateTime: end }: ManagedGroup) =>
  hasExpiration === false || !end || isNeverDate(end) ? Number.MAX_VALUE : Date.parse(end) || 0;

export const nestedSorts: { text: string; compare: Compare }[] = [
  { text: 'Group Type', compare: byText('groupTypeFriendlyName') },
  { text: 'Name', compare: byText('name') },
  { text: 'Expiration Date', compare: (one, other) => expirationTime(other) - expirationTime(one) },
  {
    text: 'Member Number',
    compare: (one, other) => (other.memberCount ?? -1) - (one.memberCount ?? -1),
  },
];

/**
 * Adds a sort order to a list. Sorting affects only the rows that have already loaded. Rows that
 * load later are added at the end, so that the displayed rows don't move.
 */
export function sortableGroups(list: PagedList<ManagedGroup>) {
  const chosen = signal(nestedSorts[0]);
  const sortCount = signal(0);
  const positions = linkedSignal({
    source: list.newContentCount,
    computation: () => new Map<unknown, number>(),
  });
  const rows = computed(() => {
    const positionOf = (group: ManagedGroup) => positions().get(list.id(group)) ?? positions().size;
    return [...list.rows()].sort((one, other) => positionOf(one) - positionOf(other));
  });

  return {
    list: { ...list, rows, newContentCount: computed(() => list.newContentCount() + sortCount()) },
    options: nestedSorts,
    chosen: chosen.asReadonly(),
    sort(option: (typeof nestedSorts)[number]) {
      chosen.set(option);
      sortCount.update((count) => count + 1);
      const sorted = [...rows()].sort(option.compare);
      positions.set(new Map(sorted.map((group, place) => [list.id(group), place])));
    },
  };
}

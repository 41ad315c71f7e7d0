import type { GroupsSearch, ManagedGroupsQuery } from '../../core/api/groups/gss-groups';
import { toIsoString } from '../../core/formats/dates';
import { localDay } from '../dates/local-day';

/** What the managed groups are narrowed to, and how they are sorted. */
export class GroupFiltersDto implements ManagedGroupsQuery {
  searchString = '';
  /** Absent until a category is chosen. Null is "All Groups". */
  groupType: number | null | undefined = undefined;
  neverExpires = false;
  fromCreation = '';
  toCreation = '';
  fromExpiration = '';
  toExpiration = '';
  pageNumber = 1;
  itemsPerPage = 50;
  sortBy = 'creationDateTime';
  sortByAsc = false;

  /** Being no field of its own, it never reaches the server. */
  get isFiltered() {
    const dates = [this.fromCreation, this.toCreation, this.fromExpiration, this.toExpiration];
    return this.groupType !== undefined || this.neverExpires || dates.some(Boolean);
  }

  with(changes: Partial<Omit<GroupFiltersDto, 'isFiltered' | 'with'>>): GroupFiltersDto {
    return Object.assign(new GroupFiltersDto(), this, changes);
  }
}

export const NO_GROUPS = 'Sorry, there were no groups found.';
export const NO_MATCH = 'Sorry, there were no groups found matching your filter parameters.';

export const sortTypes = [
  { text: 'Creation Date', sortBy: 'CreationDateTime', sortByAsc: false },
  { text: 'Name', sortBy: 'Name', sortByAsc: true },
  { text: 'Expiration Date', sortBy: 'Expiration', sortByAsc: false },
];

/** The filter as the list sends it: whole days of the person's own, and null for the open ends. */
export function searchOf(filter: GroupFiltersDto): GroupsSearch {
  const at = (time: string, date: string) =>
    date ? toIsoString(new Date(`${localDay(date)}T${time}`)) : null;
  const { neverExpires, isFiltered } = filter;
  const body = {
    ...filter,
    fromCreation: at('00:00', filter.fromCreation),
    toCreation: at('23:59', filter.toCreation),
    fromExpiration: neverExpires ? null : at('00:00', filter.fromExpiration),
    toExpiration: neverExpires ? null : at('23:59', filter.toExpiration),
  };
  return { body, isFiltered };
}

/** Whether a list that came without a filter is the one that this text and sort would bring. */
export function isAnswerTo({ body, isFiltered }: GroupsSearch, wanted: ManagedGroupsQuery) {
  return (
    !isFiltered &&
    body.searchString === wanted.searchString &&
    body.sortBy.toLowerCase() === wanted.sortBy.toLowerCase()
  );
}

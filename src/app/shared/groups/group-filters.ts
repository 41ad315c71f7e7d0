import type { GroupsSearch, ManagedGroupsQuery } from '../../core/api/groups/gss-groups';
import { toIsoString } from '../../core/formats/dates';
import { localDay } from '../dates/local-day';

/** Search text, filters and sort order of the list of managed groups. */
export class GroupFiltersDto implements ManagedGroupsQuery {
  searchString = '';
  /** Undefined until the user selects a category. Null stands for "All Groups". */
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

  /**
   * Whether any filter is active. Must be a getter, because all fields of this class are sent to
   * the server.
   */
  get isFiltered() {
    const { searchString, pageNumber, itemsPerPage, sortBy, sortByAsc } = this;
    const otherFields = { searchString, pageNumber, itemsPerPage, sortBy, sortByAsc };
    return JSON.stringify(this) !== JSON.stringify(new GroupFiltersDto().with(otherFields));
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

/**
 * Converts the filters to the format that the server expects. Date ranges include their first and
 * last day in the user's time zone. Dates that aren't set become null.
 */
export function toGroupsSearch(filter: GroupFiltersDto): GroupsSearch {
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

/** Returns whether two searches find the same groups in the same order. */
export function isSameSearch(one: GroupsSearch, other: GroupsSearch) {
  // Some pages send "creationDateTime", others "CreationDateTime".
  const textOf = ({ body }: GroupsSearch) =>
    JSON.stringify({ ...body, sortBy: body.sortBy.toLowerCase() });
  return textOf(one) === textOf(other);
}

import type { GrantorAgFilterMetadata } from '../core/api/approver/grantor-ag-filter';
import { toMediumDate } from '../core/formats/dates';

type ActiveFilters = Pick<
  GrantorAgFilterMetadata,
  | 'searchInput'
  | 'agTypeFilter'
  | 'agActionFilter'
  | 'onlyFlagged'
  | 'fromFilterDate'
  | 'toFilterDate'
>;

/**
 * Returns a description of the active filters, with the labels of the filter dialog. The campaign
 * is omitted.
 */
export function filterWords(filter: Readonly<ActiveFilters>) {
  const { searchInput, agTypeFilter, agActionFilter, fromFilterDate, toFilterDate } = filter;
  return [
    searchInput && `"${searchInput}"`,
    agTypeFilter === 'All' ? '' : agTypeFilter,
    ...agActionFilter,
    filter.onlyFlagged ? 'Only Flagged' : '',
    fromFilterDate && `Start: ${toMediumDate(fromFilterDate)}`,
    toFilterDate && `End: ${toMediumDate(toFilterDate)}`,
  ]
    .filter(Boolean)
    .join(', ');
}

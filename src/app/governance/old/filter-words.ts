import type { GrantorAgFilterMetadata } from '../../core/api/approver/grantor-ag-filter';
import { toMediumDate } from '../../core/formats/dates';

/** What narrows the old reviews beside their campaign, as the filter itself calls it. */
export function filterWords(filter: Readonly<GrantorAgFilterMetadata>) {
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

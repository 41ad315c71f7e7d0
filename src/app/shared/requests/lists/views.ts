import type { ParamMap } from '@angular/router';

export type ViewMode = 'List' | 'Details';
/** What comes first in the "Details" layout. */
export type ViewBy = 'Action Required' | 'Requestor' | 'Target User';

export const viewArray: readonly ViewBy[] = ['Action Required', 'Requestor', 'Target User'];

/**
 * Reads the layout from the query parameters, so that the page shows rows in the same layout as the
 * list from which it was opened.
 */
export function viewOptions(query: ParamMap): { viewMode: ViewMode; selectedView: ViewBy } {
  return {
    viewMode: query.get('viewType') === 'Details' ? 'Details' : 'List',
    selectedView: viewArray.find((view) => view === query.get('selectedView')) ?? viewArray[0],
  };
}

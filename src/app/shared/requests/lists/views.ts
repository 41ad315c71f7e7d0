import type { ParamMap } from '@angular/router';

export type ViewMode = 'List' | 'Details';
/** What comes first in the "Details" layout. */
export type ViewBy = 'Action Required' | 'Requestor' | 'Target User';

export const viewArray: readonly ViewBy[] = ['Action Required', 'Requestor', 'Target User'];

/**
 * Reads the layout of a list from the query parameters. Pages that open from a list use this
 * function to show rows in the same layout.
 */
export function viewOptions(query: ParamMap): { viewMode: ViewMode; selectedView: ViewBy } {
  return {
    viewMode: query.get('viewType') === 'Details' ? 'Details' : 'List',
    selectedView: viewArray.find((view) => view === query.get('selectedView')) ?? viewArray[0],
  };
}

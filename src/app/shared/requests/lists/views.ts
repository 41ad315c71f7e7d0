import type { ParamMap } from '@angular/router';

export type ViewMode = 'List' | 'Details';
/** What comes first in the "Details" layout. */
export type ViewBy = 'Action Required' | 'Requestor' | 'Target User';

export const viewArray: readonly ViewBy[] = ['Action Required', 'Requestor', 'Target User'];

/** How a page that is opened from a list shows the same rows. */
export function viewOptions(query: ParamMap): { viewMode: ViewMode; selectedView: ViewBy } {
  return {
    viewMode: query.get('viewType') === 'Details' ? 'Details' : 'List',
    selectedView: viewArray.find((view) => view === query.get('selectedView')) ?? viewArray[0],
  };
}

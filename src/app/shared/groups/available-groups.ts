import { inject } from '@angular/core';
import { map, of, switchMap, type Observable } from 'rxjs';
import { guidOf, withPicture, type ManagedGroup } from '../../core/api/groups/group-record';
import { GssService } from '../../core/api/groups/gss.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { showListError } from '../list/show-list-error';
import { unpagedList } from '../list/unpaged-list';

export interface GroupSearch {
  /** Type of the groups, or 0 for all types. */
  groupType: number;
  connectorId: number;
  text: string;
  guidsToExclude: string[];
  showLoader?: boolean;
}

/**
 * Creates the list of groups that users can select in an `app-group-picker`. The list is loaded
 * again whenever `query` returns a different search. Groups whose GUIDs `loadPresentGuids` returns
 * aren't offered. Call this function while the page is being constructed.
 */
export function availableGroups(
  query: () => GroupSearch | undefined,
  loadPresentGuids: () => Observable<string[]> = () => of([]),
) {
  const gss = inject(GssService);
  const utility = inject(UtilityService);
  return unpagedList<GroupSearch, ManagedGroup>({
    query,
    load: ({ groupType, connectorId, text, guidsToExclude, showLoader }) =>
      loadPresentGuids().pipe(
        switchMap((guids) => {
          const excluded = [...guidsToExclude, ...guids];
          return gss.getAvailableGroups(groupType, connectorId, text, excluded, showLoader);
        }),
        map(({ groupList }) => groupList.map(withPicture)),
        showListError(utility, false),
      ),
    id: guidOf,
  });
}

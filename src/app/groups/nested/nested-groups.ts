import { inject } from '@angular/core';
import { map } from 'rxjs';
import { withPicture, type ManagedGroup } from '../../core/api/groups/group-record';
import { GssService } from '../../core/api/groups/gss.service';
import { UtilityService } from '../../core/feedback/utility.service';
import { pagedList } from '../../shared/list/paged-list';
import { showListError } from '../../shared/list/show-list-error';

export const NO_NESTED_GROUPS = 'There were no group memberships in this group.';

export interface NestedSearch {
  id: string;
  text: string;
}

/**
 * Creates the list of groups that are members of a group. `onFirstPage` receives the GUIDs of all
 * nested groups. Call this function while the page is being constructed.
 */
export function nestedGroups(
  query: () => NestedSearch | undefined,
  onFirstPage?: (guids: string[]) => void,
) {
  const gss = inject(GssService);
  const utility = inject(UtilityService);
  return pagedList<NestedSearch, ManagedGroup>({
    query,
    load: (search, pageNumber) =>
      gss.getManagedGroupMemberships(search.id, search.text, pageNumber, true, false).pipe(
        map(({ groupMembers, groupMemberGUIDs, maxPageNumber }) => {
          if (pageNumber === 1) onFirstPage?.(groupMemberGUIDs ?? []);
          return { rows: groupMembers.map(withPicture), maxPageNumber };
        }),
        showListError(utility, false),
      ),
    id: ({ groupGUID }) => groupGUID,
  });
}

import { concat, defer, filter, map, take, throwIfEmpty, type Observable } from 'rxjs';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import type { GssService } from '../../core/api/groups/gss.service';
import { Refusal } from '../../core/http/outcome';
import { allManagedGroups } from './all-managed-groups';
import { GroupFiltersDto } from './group-filters';

/**
 * Loads the current data of a group by searching for its name, because the response format of
 * `getManagedGroup` is unknown. If the group was renamed, searches all groups for the ID.
 */
export function loadCurrentGroup(
  gss: GssService,
  group: ManagedGroup,
  showLoader = false,
): Observable<ManagedGroup> {
  const { id, name, groupType, connectorID } = group;
  const searchManagedGroups = (searchString: string) =>
    allManagedGroups(gss, new GroupFiltersDto().with({ searchString }), showLoader);
  /**
   * Also searches groups that the user doesn't manage, because a nested group may be one of them.
   */
  const searchAvailableGroups = defer(() =>
    gss
      .getAvailableGroups(groupType, connectorID, name, [], showLoader)
      .pipe(map(({ groupList }) => groupList)),
  );
  return concat(
    searchManagedGroups(name),
    searchAvailableGroups,
    defer(() => searchManagedGroups('')),
  ).pipe(
    map((groups) => groups.find((each) => each.id === id)),
    filter((present) => present !== undefined),
    // Some of these lists omit fields, so keep the known values. If the expiration date were
    // missing, the group would be saved as "never expires".
    map((present) => ({ ...group, ...present })),
    take(1),
    throwIfEmpty(() => {
      gss.updateGroups = true;
      return new Refusal(
        `We can't find the group ${name}, so nothing was saved. Check the group list.`,
      );
    }),
  );
}

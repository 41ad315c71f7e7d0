import { concat, defer, filter, map, take, throwIfEmpty, type Observable } from 'rxjs';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import type { GssService } from '../../core/api/groups/gss.service';
import { Refusal } from '../../core/http/outcome';
import { allManagedGroups } from './all-managed-groups';
import { GroupFiltersDto } from './group-filters';

/**
 * Returns the current record of a group. The response format of `getManagedGroup` is unknown, so
 * this function searches for the name. If the group was renamed, it searches all groups for the ID.
 */
export function loadCurrentGroup(
  gss: GssService,
  group: ManagedGroup,
  showLoader = false,
): Observable<ManagedGroup> {
  const { id, name, groupType, connectorID } = group;
  const searchManagedGroups = (searchString: string) =>
    allManagedGroups(gss, new GroupFiltersDto().with({ searchString }), showLoader);
  /** Also search groups that the user doesn't manage, because a nested group may be one of them. */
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
    // Some lists omit fields. Without its expiration date, the group would be saved as "never
    // expires".
    map((present) => ({ ...group, ...present })),
    take(1),
    throwIfEmpty(() => {
      gss.updateGroups = true;
      return new Refusal(
        `There is no group called ${name} any more, so nothing was saved. Please choose it again in the list.`,
      );
    }),
  );
}

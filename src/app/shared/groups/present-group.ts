import { concat, defer, filter, map, take, throwIfEmpty, type Observable } from 'rxjs';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import type { GssService } from '../../core/api/groups/gss.service';
import { Refusal } from '../../core/http/outcome';
import { allManagedGroups } from './all-managed-groups';
import { GroupFiltersDto } from './group-filters';

/** No call gives one group by its id, so it is looked for by its name, and then where it has a new one. */
export function presentGroup(
  gss: GssService,
  group: ManagedGroup,
  showLoader = false,
): Observable<ManagedGroup> {
  const { id, name, groupType, connectorID } = group;
  const own = (searchString: string) =>
    allManagedGroups(gss, new GroupFiltersDto().with({ searchString }), showLoader);
  /** A nested group may be somebody else's. */
  const others = defer(() =>
    gss
      .getAvailableGroups(groupType, connectorID, name, [], showLoader)
      .pipe(map(({ groupList }) => groupList)),
  );
  return concat(
    own(name),
    others,
    defer(() => own('')),
  ).pipe(
    map((groups) => groups.find((each) => each.id === id)),
    filter((present) => present !== undefined),
    // Not every list has all of a record, and a missing end would be sent as none.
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

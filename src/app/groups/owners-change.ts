import {
  concat,
  defer,
  filter,
  map,
  switchMap,
  take,
  tap,
  throwIfEmpty,
  type Observable,
} from 'rxjs';
import type { ManagedGroup } from '../core/api/groups/group-record';
import type { GssService } from '../core/api/groups/gss.service';
import type { UserReference } from '../core/api/users/user-record';
import { acceptedReply, outcomeOf, Refusal } from '../core/http/outcome';
import type { GroupInHand } from './group-in-hand';
import { allManagedGroups } from './list/all-managed-groups';
import { GroupFiltersDto } from './list/group-filters';

/** What is left out stays as it is. To the server an empty text means "unchanged" too. */
interface Changes {
  description?: string;
  email?: string;
  toAdd?: UserReference[];
  toRemove?: UserReference[];
  primaryOwner?: UserReference;
}

const NO_EXPIRATION = '1970-01-01T00:00:00.000+00:00';

/**
 * Changes a group's owners or properties. The call always carries the group's end, so the record is
 * read anew first: the record in hand may be hours old, and would undo what a colleague has changed since.
 */
export function changeOwners(gss: GssService, inHand: GroupInHand, changes: Changes) {
  return presentRecord(gss, inHand.group()).pipe(
    switchMap((present) =>
      gss
        .saveManagedGroupOwners(...ownersChange(present, changes))
        .pipe(tap((reply) => outcomeOf(reply).kind === 'done' && inHand.change(present))),
    ),
  );
}

/** The server reads any date but one as an expiration, whatever a group without one has in its place. */
function ownersChange(
  { id, hasExpiration, expirationDateTime, description: present }: ManagedGroup,
  { description = present ?? '', email = '', toAdd = [], toRemove = [], primaryOwner }: Changes,
): Parameters<GssService['saveManagedGroupOwners']> {
  const end = (hasExpiration !== false && expirationDateTime) || NO_EXPIRATION;
  return [id, end, description, email, toAdd, toRemove, primaryOwner];
}

/** No call gives one group by its id, so it is looked for by its name, and then where it has a new one. */
function presentRecord(gss: GssService, group: ManagedGroup): Observable<ManagedGroup> {
  const { id, name, groupType, connectorID } = group;
  const own = (searchString: string) =>
    allManagedGroups(gss, new GroupFiltersDto().with({ searchString }), true);
  /** A nested group may be somebody else's. */
  const others = defer(() =>
    gss
      .getAvailableGroups(groupType, connectorID, name, [], true)
      .pipe(map((reply) => acceptedReply(reply).groupList)),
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

import { map, of, switchMap, tap, type Observable } from 'rxjs';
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

/** No call gives one group by its id, so it is looked for by its name. */
function presentRecord(gss: GssService, group: ManagedGroup): Observable<ManagedGroup> {
  const { id, name, groupType, connectorID } = group;
  const isIt = (each: ManagedGroup) => each.id === id;
  const search = new GroupFiltersDto().with({ searchString: name });
  return allManagedGroups(gss, search, true).pipe(
    map((own) => own.find(isIt)),
    switchMap((own) =>
      own
        ? of(own)
        : // A nested group may be somebody else's.
          gss
            .getAvailableGroups(groupType, connectorID, name, [], true)
            .pipe(map((reply) => acceptedReply(reply).groupList.find(isIt))),
    ),
    map((present) => {
      if (present) return present;
      gss.updateGroups = true;
      throw new Refusal(
        `There is no group called ${name} any more, so nothing was saved. Please choose it again in the list.`,
      );
    }),
  );
}

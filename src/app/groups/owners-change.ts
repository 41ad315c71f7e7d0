import { switchMap, tap } from 'rxjs';
import type { ManagedGroup } from '../core/api/groups/group-record';
import type { GssService } from '../core/api/groups/gss.service';
import type { UserReference } from '../core/api/users/user-record';
import { parseOutcome } from '../core/http/outcome';
import { loadCurrentGroup } from '../shared/groups/present-group';
import type { RouteGroup } from './route-group';

/** What is left out stays as it is. To the server an empty text means "unchanged" too. */
interface OwnerChanges {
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
export function changeOwners(gss: GssService, openGroup: RouteGroup, changes: OwnerChanges) {
  return loadCurrentGroup(gss, openGroup.group(), true).pipe(
    switchMap((present) =>
      gss
        .saveManagedGroupOwners(...saveOwnersArguments(present, changes))
        .pipe(tap((reply) => parseOutcome(reply).kind === 'done' && openGroup.change(present))),
    ),
  );
}

/** The server reads any date but one as an expiration, whatever a group without one has in its place. */
function saveOwnersArguments(
  { id, hasExpiration, expirationDateTime, description: present }: ManagedGroup,
  {
    description = present ?? '',
    email = '',
    toAdd = [],
    toRemove = [],
    primaryOwner,
  }: OwnerChanges,
): Parameters<GssService['saveManagedGroupOwners']> {
  const end = (hasExpiration !== false && expirationDateTime) || NO_EXPIRATION;
  return [id, end, description, email, toAdd, toRemove, primaryOwner];
}

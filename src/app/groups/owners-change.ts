import { switchMap, tap } from 'rxjs';
import type { ManagedGroup } from '../core/api/groups/group-record';
import type { GssService } from '../core/api/groups/gss.service';
import type { UserReference } from '../core/api/users/user-record';
import { parseOutcome } from '../core/http/outcome';
import { loadCurrentGroup } from '../shared/groups/load-current-group';
import type { RouteGroup } from './route-group';

/**
 * Changes to a group. Omitted fields stay unchanged. Empty texts have no effect either, because the
 * server ignores them.
 */
interface OwnerChanges {
  description?: string;
  email?: string;
  toAdd?: UserReference[];
  toRemove?: UserReference[];
  primaryOwner?: UserReference;
}

const NO_EXPIRATION = '1970-01-01T00:00:00.000+00:00';

/**
 * Changes a group's owners or properties. The request always contains the group's expiration date,
 * so the latest record is loaded first. The displayed record may be hours old, and its date could
 * undo a change by another user.
 */
export function changeOwners(gss: GssService, routeGroup: RouteGroup, changes: OwnerChanges) {
  return loadCurrentGroup(gss, routeGroup.group(), true).pipe(
    switchMap((present) =>
      gss
        .saveManagedGroupOwners(...saveOwnersArguments(present, changes))
        .pipe(tap((reply) => parseOutcome(reply).kind === 'done' && routeGroup.change(present))),
    ),
  );
}

/**
 * Returns the arguments for `saveManagedGroupOwners`. For groups that never expire, the date in the
 * record is replaced with `NO_EXPIRATION`, because the server treats every other date as an
 * expiration.
 */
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

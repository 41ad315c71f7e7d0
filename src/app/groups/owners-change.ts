import type { ManagedGroup } from '../core/api/groups/group-record';
import type { GssService } from '../core/api/groups/gss.service';
import type { UserReference } from '../core/api/users/user-record';

/** What is left out stays as it is. */
interface Changes {
  description?: string;
  email?: string;
  toAdd?: UserReference[];
  toRemove?: UserReference[];
  primaryOwner?: UserReference;
}

const NO_EXPIRATION = '1970-01-01T00:00:00.000+00:00';

/**
 * What `saveManagedGroupOwners` takes. The call always carries the group's end, and the server reads any date
 * but one as an expiration, whatever a group without one has in its place.
 */
export function ownersChange(
  { id, hasExpiration, expirationDateTime }: ManagedGroup,
  { description = '', email = '', toAdd = [], toRemove = [], primaryOwner }: Changes,
): Parameters<GssService['saveManagedGroupOwners']> {
  const end = (hasExpiration !== false && expirationDateTime) || NO_EXPIRATION;
  return [id, end, description, email, toAdd, toRemove, primaryOwner];
}

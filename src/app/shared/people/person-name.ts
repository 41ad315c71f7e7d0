import type { PersonId } from '../../core/people/user.service';

/** What people are called on screen: some, such as service accounts, have no name of their own. */
export function nameOf({ displayName, domain, userId }: PersonId & { displayName?: string }) {
  return displayName || `${domain}/${userId}`;
}

import { personKey } from '../core/session/access-token';

/** Where a device keeps whether this person wants to sign in without a password. */
export function passwordlessKey(person: { domain?: string; userId?: string }) {
  return `${personKey(person.domain, person.userId)}_enablePassAuth`;
}

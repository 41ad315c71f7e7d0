import { personKey } from '../core/session/access-token';

/**
 * Returns the storage key that remembers whether a user signs in without a password on this device.
 */
export function passwordlessKey(person: { domain?: string; userId?: string }) {
  return `${personKey(person.domain, person.userId)}_enablePassAuth`;
}

/*
 * Tells the primary owner from other users by `ordinal`.
 */
import type { UserRow } from '../../core/api/users/user-record';
import { UserService } from '../../core/people/user.service';

export function isPrimary({ ordinal }: UserRow) {
  return ordinal === UserService.PRIMARY_OWNER;
}

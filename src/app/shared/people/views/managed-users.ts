import type { UserRow } from '../../../core/api/users/user-record';

export function managedUsersFilter(users: UserRow[], text: string) {
  const wanted = text.toLowerCase();
  return users.filter(({ displayName, domain, userId, email }) =>
    [displayName, domain, userId, email].some((each) =>
      (each ?? '').toLowerCase().includes(wanted),
    ),
  );
}

/**
 * Sorts users by the character codes of a field, ignoring case. Users with the same text keep their
 * order.
 */
export function sortUsers(users: UserRow[], field: 'displayName' | 'userLogonName') {
  return users
    .map((user) => ({ user, key: (user[field] ?? '').toUpperCase() }))
    .sort((one, other) => (one.key < other.key ? -1 : Number(one.key > other.key)))
    .map(({ user }) => user);
}

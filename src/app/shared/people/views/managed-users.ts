import type { UserRow } from '../../../core/api/users/user-record';

/** Those who have a text in one of their names or their address, in any letter case. */
export function managedUsersFilter(users: UserRow[], text: string) {
  const wanted = text.toLowerCase();
  return users.filter(({ displayName, domain, userId, email }) =>
    [displayName, domain, userId, email].some((each) =>
      (each ?? '').toLowerCase().includes(wanted),
    ),
  );
}

/** By the letters' codes, whatever their case. Those with the same text keep their order. */
export function sortUsers(users: UserRow[], field: 'displayName' | 'userLogonName') {
  return users
    .map((user) => ({ user, key: (user[field] ?? '').toUpperCase() }))
    .sort((one, other) => (one.key < other.key ? -1 : Number(one.key > other.key)))
    .map(({ user }) => user);
}

import { state } from '../state.ts';
import { hasAccount } from './accounts.ts';
import { people } from './people.ts';
import type { Person } from './person.ts';

const { compare } = new Intl.Collator('en');

/** All users by sort order. They are cached, because sorting thousands of users is slow. */
const sorted = state(() => new Map<string, Person[]>());

function listOf(sort: string) {
  const name = (person: Person) => (sort === 'userLogonName' ? person.userId : person.displayName);
  const list =
    sorted().get(sort) ?? people().toSorted((one, other) => compare(name(one), name(other)));
  sorted().set(sort, list);
  return list;
}

/**
 * Returns the users with an account on the system whose name, user ID or email address contains the
 * text.
 */
export function searchPeople(connectorId: number, text = '', sort = 'displayName') {
  const wanted = text.trim().toLowerCase();
  return listOf(sort)
    .filter((person) => hasAccount(person, connectorId))
    .filter(({ displayName, userId, email, domain }) =>
      `${displayName}\n${email}\n${domain}/${userId}`.toLowerCase().includes(wanted),
    );
}

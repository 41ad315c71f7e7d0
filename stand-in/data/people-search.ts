import { state } from '../state.ts';
import { hasAccount } from './accounts.ts';
import { people } from './people.ts';
import type { Person } from './person.ts';

const { compare } = new Intl.Collator('en');

/** Everybody, in order. Kept, because sorting thousands takes a while. */
const sorted = state(() => new Map<string, Person[]>());

function listOf(sort: string) {
  const name = (person: Person) => (sort === 'userLogonName' ? person.userId : person.displayName);
  const list =
    sorted().get(sort) ?? people().toSorted((one, other) => compare(name(one), name(other)));
  sorted().set(sort, list);
  return list;
}

/** Finds a text anywhere in a name, user id or address of those on a system. */
export function searchPeople(connectorId: number, text = '', sort = 'displayName') {
  const wanted = text.trim().toLowerCase();
  return listOf(sort)
    .filter((person) => hasAccount(person, connectorId))
    .filter(({ displayName, userId, email, domain }) =>
      `${displayName}\n${email}\n${domain}/${userId}`.toLowerCase().includes(wanted),
    );
}

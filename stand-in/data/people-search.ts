import { state } from '../state.ts';
import { hasAccount } from './accounts.ts';
import { people, type Person } from './people.ts';

const { compare } = new Intl.Collator('en');

/** Everybody with an account on a system, in order. Kept, because sorting thousands takes a while. */
const sorted = state(() => new Map<string, Person[]>());

function listOf(connectorId: number, sort: string) {
  const key = `${connectorId} ${sort}`;
  const name = (person: Person) => (sort === 'userLogonName' ? person.userId : person.displayName);
  const list =
    sorted().get(key) ??
    people()
      .filter((person) => hasAccount(person, connectorId))
      .sort((one, other) => compare(name(one), name(other)));
  sorted().set(key, list);
  return list;
}

/** Finds a text anywhere in a name, user id or address of those on a system. */
export function searchPeople(connectorId: number, text = '', sort = 'displayName') {
  const wanted = text.trim().toLowerCase();
  return listOf(connectorId, sort).filter(({ displayName, userId, email, domain }) =>
    `${displayName}\n${email}\n${domain}/${userId}`.toLowerCase().includes(wanted),
  );
}

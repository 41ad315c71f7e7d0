import { state } from '../state.ts';
import { findPerson, people } from './people.ts';
import type { Person } from './person.ts';
import { rowOf } from './user-records.ts';

const { compare } = new Intl.Collator('en');

const byGuid = state(() => new Map(people().map((person) => [person.guid, person])));

/** Calls name people by a GUID, alone or beside a system. Unknown ones are left out. */
export function peopleNamed(named: (string | { objectGUID: string })[] = []) {
  return named.flatMap((one) => byGuid().get(typeof one === 'string' ? one : one.objectGUID) ?? []);
}

/** Those whose name or user id holds a text, in order. */
export function peopleCalled(among: Iterable<Person>, text = '', sort = 'displayName') {
  const wanted = text.trim().toLowerCase();
  const key = sort === 'userLogonName' ? 'userId' : 'displayName';
  return [...among]
    .filter(({ displayName, userId }) => `${displayName}\n${userId}`.toLowerCase().includes(wanted))
    .sort((one, other) => compare(one[key], other[key]));
}

/** Members spell their system `connectorId`, candidates `connectorID`. */
export function memberRecordOf(person: Person, connectorId: number) {
  const { location, department, organization, domain, userId } = person;
  const manager = findPerson(person.manager);
  return {
    ...rowOf(person, connectorId),
    ...{ location, department, organization },
    connectorID: undefined,
    displayText: `${domain}\\${userId}`,
    objectManager: manager && { displayName: manager.displayName },
  };
}

export function ownerRecordOf(person: Person, connectorId: number, isPrimary: boolean) {
  return { ...memberRecordOf(person, connectorId), ordinal: isPrimary ? 1 : 0 };
}

export function candidateRecordOf(person: Person, connectorId: number) {
  return { ...rowOf(person, connectorId), connectorId: undefined };
}

import { state } from '../state.ts';
import { findPerson, people } from './people.ts';
import type { Person } from './person.ts';
import { rowOf } from './user-records.ts';

const { compare } = new Intl.Collator('en');

const byGuid = state(() => new Map(people().map((person) => [person.guid, person])));

/**
 * Returns the users with these GUIDs. Ignores unknown GUIDs. Some requests contain plain GUIDs,
 * others contain objects with a GUID and a system.
 */
export function peopleNamed(named: (string | { objectGUID: string })[] = []) {
  return named.flatMap((one) => byGuid().get(typeof one === 'string' ? one : one.objectGUID) ?? []);
}

/** Returns the users whose name or user ID contains the text, sorted. */
export function peopleCalled(among: Iterable<Person>, text = '', sort = 'displayName') {
  const wanted = text.trim().toLowerCase();
  const key = sort === 'userLogonName' ? 'userId' : 'displayName';
  return [...among]
    .filter(({ displayName, userId }) => `${displayName}\n${userId}`.toLowerCase().includes(wanted))
    .sort((one, other) => compare(one[key], other[key]));
}

/**
 * Returns the record of a group member. The system's field is `connectorId` here, but `connectorID`
 * in `candidateRecordOf`.
 */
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

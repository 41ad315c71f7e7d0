import type { BasicUserData, UserRow } from '../../src/app/core/api/users/user-record.ts';
import { findPerson, type Person } from './people.ts';
import { portraitOf } from './portraits.ts';

/** Base64 of somebody's picture: one person has none, another's can't be read. */
export function imageOf({ userId, displayName }: Person) {
  if (userId === 'paul.blank') return undefined;
  if (userId === 'fay.lure') return btoa('This is no picture.');
  return portraitOf(displayName).toString('base64');
}

/** Somebody as lists and pickers get them. The service account has no name. */
export function rowOf(person: Person, connectorId = 4): UserRow {
  const { domain, userId, displayName, email, guid } = person;
  return {
    domain,
    userId,
    displayName: userId === 'tide.gauge' ? undefined : displayName,
    userLogonName: userId,
    domainUserId: `${domain}\\${userId}`,
    email,
    objectGUID: guid,
    connectorId,
    connectorID: connectorId,
    image: imageOf(person),
  };
}

export function basicDataOf(person: Person): BasicUserData {
  const { domain, userId, displayName, email } = person;
  const { organization, mobilePhone, location, department, title } = person;
  return {
    ...{ domain, userId, displayName, email },
    ...{ organization, mobilePhone, location, department, title, image: imageOf(person) },
  };
}

/** All that a contact card shows, with the manager's own card inside. */
export function detailsOf(person: Person): object {
  const manager = findPerson(person.manager);
  return {
    ...cardOf(person),
    manager: manager?.displayName,
    managerDetails: manager && cardOf(manager),
  };
}

function cardOf(person: Person) {
  const { homePhone, disabled, domain } = person;
  return { ...basicDataOf(person), domainDisplayName: domain, homePhone, disabled };
}

import type { ExtendedUserDetails } from '../../src/app/core/api/groups/gss-people.ts';
import type { BasicUserData, UserRow } from '../../src/app/core/api/users/user-record.ts';
import { findPerson } from './people.ts';
import type { Person } from './person.ts';
import { portraitOf } from './portraits.ts';

/** Base64 of somebody's picture. */
export function imageOf({ photo, number, newPicture }: Person) {
  if (newPicture) return newPicture;
  if (photo === 'missing') return undefined;
  if (photo === 'unreadable') return btoa('This is no picture.');
  return portraitOf(number).toString('base64');
}

/** Somebody as lists and pickers get them. */
export function rowOf(person: Person, connectorId = 4): UserRow {
  const { domain, userId, displayName, email, guid } = person;
  return {
    domain,
    userId,
    displayName: person.isServiceAccount ? undefined : displayName,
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
export function detailsOf(person: Person): ExtendedUserDetails {
  const manager = findPerson(person.manager);
  return {
    ...cardOf(person),
    domainUserId: `${person.domain}\\${person.userId}`,
    manager: manager?.displayName,
    managerDetails: manager && cardOf(manager),
  };
}

function cardOf(person: Person) {
  const { homePhone, disabled, domain } = person;
  return { ...basicDataOf(person), domainDisplayName: domain, homePhone, disabled };
}

/*
 * Turns a person into the shapes that the application expects: a row for lists, basic data, and a
 * contact card that extends the basic data. They all take the picture from the same function, so a
 * changed picture shows up in each of them.
 */
import type { ExtendedUserDetails } from '../../src/app/core/api/groups/gss-people.ts';
import type { BasicUserData, UserRow } from '../../src/app/core/api/users/user-record.ts';
import { findPerson } from './people.ts';
import type { Person } from './person.ts';
import { portraitOf } from './portraits.ts';

/** Returns a user's picture in Base64, or undefined if there is none. */
export function imageOf({ photo, number, newPicture }: Person) {
  // Checked first, so that a new picture also replaces a missing or unreadable one.
  if (newPicture) return newPicture;
  if (photo === 'missing') return undefined;
  // This is valid Base64, but the decoded bytes are text, so decoding works and only displaying
  // the picture fails.
  if (photo === 'unreadable') return btoa('This is no picture.');
  return portraitOf(number).toString('base64');
}

/** Returns the record of a user for lists. */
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

/** Returns the data of a user's contact card, including the manager's card. */
export function detailsOf(person: Person): ExtendedUserDetails {
  // The manager's card comes from `cardOf`, not from this function, so it doesn't climb further up
  // the hierarchy. If no manager is found, both manager fields are undefined.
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

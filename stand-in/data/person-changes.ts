import type { DirectReportChange } from '../../src/app/core/api/users/lcm.service.ts';
import type { UserReference } from '../../src/app/core/api/users/user-record.ts';
import { findPerson, people } from './people.ts';
import type { Person } from './person.ts';
import { profileOf } from './profiles.ts';

/**
 * Profile attributes that contact cards and lists also show, with the field of `Person` that stores
 * each.
 */
const shown = {
  displayName: 'displayName',
  email: 'email',
  orgTitle: 'title',
  orgDepartment: 'department',
  orgCompany: 'organization',
  orgOffice: 'location',
  phoneMobileNumber: 'mobilePhone',
  phoneHomeNumber: 'homePhone',
} as const;

/**
 * Returns a user's profile in the format of a save request: plain values, without the current
 * picture.
 */
export function userDataOf(person: Person) {
  const values = Object.entries(profileOf(person)).map(([key, { value }]) => [key, value] as const);
  return { ...Object.fromEntries(values), picture: '' };
}

export function saveProfile(person: Person, { picture, ...userData }: Record<string, unknown>) {
  const profile = profileOf(person);
  for (const [key, attribute] of Object.entries(profile)) {
    if (attribute.editable && key in userData) attribute.value = userData[key] as string;
  }
  if (picture) person.newPicture = profile['picture'].value = picture as string;
  for (const [key, field] of Object.entries(shown)) person[field] = profile[key].value as string;
  setManager(person, findPerson(profile['orgManagerUserId'].value as string));
}

export function changeReports(manager: Person, change: DirectReportChange) {
  const named = (entries: UserReference[]) =>
    people().filter(({ guid }) => entries.some(({ objectGUID }) => objectGUID === guid));
  for (const person of named(change.directReportGuidsToAdd)) setManager(person, manager);
  for (const person of named(change.directReportGuidsToRemove)) {
    if (person.manager === manager.userId) setManager(person, undefined);
  }
}

function setManager(person: Person, manager: Person | undefined) {
  person.manager = manager?.userId;
  profileOf(person)['orgManagerDomain'].value = manager?.domain ?? '';
  profileOf(person)['orgManagerUserId'].value = manager?.userId ?? '';
}

/** Sets when the user's accounts on these systems expire. Without a date, they never expire. */
export function setExpiration(person: Person, connectorIds: number[], date: string | undefined) {
  for (const account of person.accounts) {
    if (connectorIds.includes(account.connectorId)) account.expires = date?.slice(0, 10);
  }
}

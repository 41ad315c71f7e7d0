/*
 * Derives a user's directory profile from their `Person`: one entry per attribute, holding its
 * value and flags for editing, saving and display. The values are copied, so a later change to
 * `Person` doesn't reach a profile that already exists. Code that changes one must therefore also
 * write the other, as `saveProfile` and `setManager` do.
 */
import type { ProfileAttribute } from '../../src/app/core/api/users/user-record.ts';
import { findPerson, stateOfEach } from './people.ts';
import type { Person } from './person.ts';
import { imageOf } from './user-records.ts';

type Profile = Record<string, ProfileAttribute<string | string[]>>;

/** Returns the directory's profile of a user. To change it, modify the returned object. */
export const profileOf = stateOfEach(firstProfile);

/**
 * Names must match keys of `values` in `firstProfile`. One that matches none has no effect.
 */
const required = ['firstName', 'lastName', 'displayName'];
/** Attributes that the directory stores, but that nobody can see. */
const hidden = ['badgeNumber', 'phonePager', 'logonScript'];

function firstProfile(person: Person): Profile {
  // "Anna van Reed" gives "Anna" and "van Reed". A single word leaves the last name empty.
  const [firstName, ...rest] = person.displayName.split(' ');
  const manager = findPerson(person.manager);
  const { number } = person;
  const extensions = Array.from({ length: 15 }, (_, at): [string, string] => [
    `extensionAttribute${at + 1}`,
    at === 0 ? `Berth ${number}` : '',
  ]);
  // Missing data becomes an empty string, so that the attribute still has an entry. `saveProfile`
  // needs this: it only sets keys that exist, and reads some without a check.
  const values: Record<string, string | string[]> = {
    picture: imageOf(person) ?? '',
    firstName,
    initials: '',
    middleName: '',
    lastName: rest.join(' '),
    displayName: person.displayName,
    email: person.email,
    badgeNumber: `B-${number}`,
    employeeNumber: String(1000 + number),
    employeeType: 'Permanent',
    orgTitle: person.title,
    orgDepartment: person.department,
    orgCompany: person.organization,
    orgDivision: 'Port',
    orgOffice: person.location,
    description: `${person.title} at ${person.organization}`,
    orgManagerDomain: manager?.domain ?? '',
    orgManagerUserId: manager?.userId ?? '',
    orgAssistantDomain: '',
    orgAssistantUserId: '',
    addStreet: '1 Quay Road',
    addPOBox: '',
    addCity: 'Harborline',
    addState: 'Maine',
    addPostalCode: '04101',
    addCountry: 'US',
    phoneBusinessNumber: `+1 555 03${String(number).padStart(4, '0')}`,
    phoneOtherBusinessNumbers: ['+1 555 0401', '+1 555 0402', '+1 555 0403'],
    phoneFaxNumber: '',
    phoneMobileNumber: person.mobilePhone ?? '',
    phoneHomeNumber: person.homePhone ?? '',
    phonePager: '',
    phoneIP: '',
    notes: '',
    logonScript: 'harbor.cmd',
    ...Object.fromEntries(extensions),
  };
  // `saveProfile` skips attributes that aren't editable. Hidden ones stay in the profile and
  // differ only in `toDisplay`.
  return Object.fromEntries(
    Object.entries(values).map(([key, value]) => [
      key,
      {
        value,
        editable: key !== 'employeeNumber',
        isRequired: required.includes(key),
        toDisplay: !hidden.includes(key),
      },
    ]),
  );
}

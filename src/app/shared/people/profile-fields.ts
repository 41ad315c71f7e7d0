import type { ProfileAttribute } from '../../core/api/users/user-record';
import { pictureUrl } from '../../core/formats/data-url';
import { isObject } from '../../core/http/outcome';

/** Attributes of a user in the directory, by their keys. */
export type ProfileData = Record<string, ProfileAttribute<unknown>>;

type Field = [label: string, key: string];

const extensions = Array.from({ length: 15 }, (_, at): Field => [
  `Extension Attribute ${at + 1}`,
  `extensionAttribute${at + 1}`,
]);

/** Attributes by section, in the order in which the page displays them. */
export const profileFields = {
  'Personal Info': [
    ['First Name', 'firstName'],
    ['Initials', 'initials'],
    ['Middle Name', 'middleName'],
    ['Last Name', 'lastName'],
    ['Display Name', 'displayName'],
    ['Email Address', 'email'],
    ['Badge Number', 'badgeNumber'],
    ['Employee Number', 'employeeNumber'],
    ['Employee Type', 'employeeType'],
  ],
  Organization: [
    ['Title', 'orgTitle'],
    ['Department', 'orgDepartment'],
    ['Company', 'orgCompany'],
    ['Division', 'orgDivision'],
    ['Office', 'orgOffice'],
    ['Description', 'description'],
    ['Manager Domain', 'orgManagerDomain'],
    ['Manager User ID', 'orgManagerUserId'],
    ['Assistant Domain', 'orgAssistantDomain'],
    ['Assistant User ID', 'orgAssistantUserId'],
  ],
  Address: [
    ['Street', 'addStreet'],
    ['P.O. Box', 'addPOBox'],
    ['City', 'addCity'],
    ['State', 'addState'],
    ['ZIP/Postal Code', 'addPostalCode'],
    ['Country', 'addCountry'],
  ],
  Phone: [
    ['Business Phone', 'phoneBusinessNumber'],
    ['Other Business Phone', 'phoneOtherBusinessNumbers'],
    ['Fax', 'phoneFaxNumber'],
    ['Mobile', 'phoneMobileNumber'],
    ['Home Phone', 'phoneHomeNumber'],
    ['Pager', 'phonePager'],
    ['IP Phone', 'phoneIP'],
    ['Notes', 'notes'],
  ],
  'Active Directory': [['Logon Script', 'logonScript'], ...extensions],
} satisfies Record<string, Field[]>;

/**
 * Returns a loaded profile. Throws an error if it has no attributes, because saving it would then
 * clear all of them.
 */
export function requireProfile(reply: ProfileData) {
  if (!Object.values(reply).some(isObject)) throw new Error('The profile is empty.');
  return reply;
}

/** Returns an attribute as text. Joins the texts of a list with `separator`. */
export function profileText(profile: ProfileData, key: string, separator = ', ') {
  const value = profile[key]?.value;
  return Array.isArray(value)
    ? value.join(separator)
    : `${(value ?? '') as string | number | boolean}`;
}

/**
 * Returns the user's picture as a data URL, or undefined if there is none. The server returns a
 * data URL or only its Base64 data.
 */
export function profilePicture(profile: ProfileData) {
  return pictureUrl(profileText(profile, 'picture'), 'png');
}

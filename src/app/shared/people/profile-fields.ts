import type { ProfileAttribute } from '../../core/api/users/user-record';
import { pictureUrl } from '../../core/formats/data-url';
import { requireAcceptedReply, isReply } from '../../core/http/outcome';

/** What the directory knows of a person, by the attributes' keys. */
export type ProfileData = Record<string, ProfileAttribute<unknown>>;

type Field = [label: string, key: string];

const extensions = Array.from({ length: 15 }, (_, at): Field => [
  `Extension Attribute ${at + 1}`,
  `extensionAttribute${at + 1}`,
]);

/** In the order of the page. */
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

/** Gives a loaded profile on. One without attributes is a failure: saved, it would empty them all. */
export function neededProfile(reply: ProfileData) {
  if (!Object.values(requireAcceptedReply(reply)).some(isReply))
    throw new Error('The profile is empty.');
  return reply;
}

/** A list's texts are joined by `separator`. */
export function profileText(profile: ProfileData, key: string, separator = ', ') {
  const value = profile[key]?.value;
  return Array.isArray(value)
    ? value.join(separator)
    : `${(value ?? '') as string | number | boolean}`;
}

/** A data URL, whether the server sends one or bare Base64. Undefined when there is no picture. */
export function profilePicture(profile: ProfileData) {
  return pictureUrl(profileText(profile, 'picture'), 'png');
}

import type { ProfileData } from '../../shared/people/profile-fields';

/** What was typed or chosen, by the attributes' keys. A picture is a data URL. */
export type ProfileEdits = Readonly<Record<string, string | string[]>>;

/** The body of a save: flat, with at least the fields of `defaults`, in their order. */
export type ProfileUserData = Record<string, unknown>;

const PHONES = 'phoneOtherBusinessNumbers';

const fields = [
  ...['firstName', 'initials', 'lastName', 'displayName', 'email', 'confirmEmail', 'badgeNumber'],
  ...['employeeNumber', 'employeeType', 'description', 'picture'],
  ...['orgTitle', 'orgDepartment', 'orgCompany', 'orgDivision', 'orgOffice'],
  ...['orgManagerDomain', 'orgManagerUserId', 'orgAssistantDomain', 'orgAssistantUserId'],
  ...['addStreet', 'addPOBox', 'addCity', 'addState', 'addPostalCode', 'addCountry'],
  ...['phoneBusinessNumber', PHONES, 'phoneFaxNumber', 'phoneMobileNumber', 'phoneHomeNumber'],
  ...['phonePager', 'phoneIP', 'notes', 'logonScript'],
  ...Array.from({ length: 15 }, (_, at) => `extensionAttribute${at + 1}`),
];
const defaults = Object.fromEntries(fields.map((key) => [key, '']));

export function userDataOf(profile: ProfileData, edits: ProfileEdits): ProfileUserData {
  const values = valuesOf(profile, edits);
  return {
    ...defaults,
    ...values,
    // An empty one leaves the stored photo as it is.
    picture: String(edits['picture'] ?? '').split(';base64,')[1] ?? '',
    [PHONES]: Array.isArray(values[PHONES]) ? values[PHONES] : [],
  };
}

/** Hidden and read-only attributes count too: the server would refuse the profile for them. */
export function lacksRequired(profile: ProfileData, edits: ProfileEdits) {
  const values = valuesOf(profile, edits);
  const isFilled = (value: unknown) => !!`${(value ?? '') as string}`.trim();
  return Object.entries(profile).some(
    ([key, attribute]) => attribute?.isRequired && ![values[key]].flat().some(isFilled),
  );
}

function valuesOf(profile: ProfileData, edits: ProfileEdits): Record<string, unknown> {
  const loaded = Object.entries(profile).map(([key, each]) => [key, each?.value] as const);
  return { ...Object.fromEntries(loaded), ...edits };
}

import type { ProfileData } from '../../shared/people/profile-fields';

export type ProfileValues = Readonly<Record<string, string | string[]>>;

/**
 * Edited attributes, by their keys. `now` is the new value. `before` contains every value that the
 * server may have: the loaded value, and values from earlier requests that got no response. The
 * value of a picture is a data URL.
 */
export type ProfileEdits = Readonly<
  Record<string, { before: readonly unknown[]; now: string | string[] }>
>;

/**
 * Request body for saving a profile. Contains at least the fields of `defaults`, in the same order.
 */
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

/**
 * Adds an edit of one or more attributes, such as the domain and the user ID of a manager. If the
 * new values are the same as the loaded ones, removes the edit instead, because sending it could
 * undo later changes by other users.
 *
 * `unanswered` contains edits from requests that got no response. The server may have saved them.
 * So the edit is removed only if its values also match those edits.
 */
export function withEdit(
  edits: ProfileEdits,
  loaded: ProfileData,
  values: ProfileValues,
  unanswered: readonly ProfileEdits[] = [],
): ProfileEdits {
  const edited = Object.entries(values).map(([key, now]) => {
    const sent = unanswered.flatMap((former) => (former[key] ? [former[key].now] : []));
    return [key, { before: [loaded[key]?.value, ...sent], now }] as const;
  });
  const isSame = edited.every(([, { before, now }]) =>
    before.every((each) => JSON.stringify(each ?? '') === JSON.stringify(now)),
  );
  const others = Object.entries(edits).filter(([key]) => !(key in values));
  return Object.fromEntries(isSame ? others : [...others, ...edited]);
}

/** Returns the profile with all edits. Attributes that weren't edited remain the same objects. */
export function withEdits(profile: ProfileData, edits: ProfileEdits): ProfileData {
  const edited = Object.entries(edits).map(([key, { before, now }]) => {
    const present = profile[key]?.value;
    const value = Array.isArray(now)
      ? before.reduce<unknown[]>(
          (list, each) => mergeLists(listOf(each), now, list),
          listOf(present),
        )
      : now;
    return [key, { ...profile[key], value }] as const;
  });
  return { ...profile, ...Object.fromEntries(edited) };
}

/**
 * Applies the user's edits to the latest list. Values that other users have added or removed stay
 * added or removed.
 */
function mergeLists(before: unknown[], edited: unknown[], present: unknown[]) {
  return [
    ...edited.filter((text) => !before.includes(text) || present.includes(text)),
    ...present.filter((text) => !before.includes(text) && !edited.includes(text)),
  ];
}

const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

/**
 * Removes existing phone numbers whose fields the user has emptied. Keeps empty fields that the
 * user has added.
 */
function withoutEmptyPhoneNumbers(edits: ProfileEdits): ProfileEdits {
  const phones = edits[PHONES];
  if (!phones) return edits;
  const [loaded] = phones.before.map(listOf);
  const now = [...phones.now].filter((text, at) => text.trim() || !loaded[at]);
  return { ...edits, [PHONES]: { ...phones, now } };
}

export function toUserData(profile: ProfileData, edits: ProfileEdits): ProfileUserData {
  const values = Object.fromEntries(
    Object.entries(withEdits(profile, withoutEmptyPhoneNumbers(edits))).map(([key, each]) => [
      key,
      each?.value,
    ]),
  );
  return {
    ...defaults,
    ...values,
    // Send an empty picture if the user hasn't selected a new one. The server then keeps the stored
    // photo.
    picture: String(edits['picture']?.now ?? '').split(';base64,')[1] ?? '',
    [PHONES]: listOf(values[PHONES]),
  };
}

/**
 * Returns whether a required attribute is empty. Includes hidden and read-only attributes, because
 * the server would refuse the profile if they are empty.
 */
export function hasEmptyRequiredField(profile: ProfileData) {
  const isFilled = (value: unknown) => !!`${(value ?? '') as string}`.trim();
  return Object.values(profile).some(
    (attribute) => attribute?.isRequired && ![attribute.value].flat().some(isFilled),
  );
}

import type { ProfileData } from '../../shared/people/profile-fields';

export type ProfileValues = Readonly<Record<string, string | string[]>>;

/**
 * What was typed or chosen, by the attributes' keys, and in place of what: of what was loaded, and of all that was sent
 * since without an answer. A picture is a data URL.
 */
export type ProfileEdits = Readonly<
  Record<string, { before: readonly unknown[]; now: string | string[] }>
>;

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

/**
 * `values` are one edit, such as the domain and the user id of a manager. What is as it was before is none: it would
 * undo what somebody else has changed meanwhile.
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

/** The profile as it becomes. An attribute that wasn't edited stays the same object. */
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

/** Others may have added to the list or taken from it since. */
function mergeLists(before: unknown[], edited: unknown[], present: unknown[]) {
  return [
    ...edited.filter((text) => !before.includes(text) || present.includes(text)),
    ...present.filter((text) => !before.includes(text) && !edited.includes(text)),
  ];
}

const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

/** A number that was emptied goes. One that was only added stays, though empty. */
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
    // An empty one leaves the stored photo as it is.
    picture: String(edits['picture']?.now ?? '').split(';base64,')[1] ?? '',
    [PHONES]: listOf(values[PHONES]),
  };
}

/** Hidden and read-only attributes count too: the server would refuse the profile for them. */
export function hasEmptyRequiredField(profile: ProfileData) {
  const isFilled = (value: unknown) => !!`${(value ?? '') as string}`.trim();
  return Object.values(profile).some(
    (attribute) => attribute?.isRequired && ![attribute.value].flat().some(isFilled),
  );
}

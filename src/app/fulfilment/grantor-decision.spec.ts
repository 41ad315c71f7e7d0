/*
 * Checks which missing input blocks a grantor's decision, and which additional fields a decision
 * sends. Small builders create items that have only the options a case needs, and two tables pass
 * these items to `validateGrantorRequest` and `grantorFields`.
 */
import { expect, it } from 'vitest';
import type { AssetData, GrantorOptions } from '../core/api/approver/request-details';
import { grantorFields, validateGrantorRequest, type GrantorItemData } from './grantor-decision';

/**
 * `entered` is spread last so that it replaces the empty defaults. Its type is `object`, so the
 * compiler doesn't notice a misspelled field name.
 */
const item = (options: Partial<GrantorOptions>, entered: object = {}): GrantorItemData => ({
  options: options as GrantorOptions,
  ...{ virtualUserId: '', virtualPassword: '', notes: '' },
  ...entered,
});
/**
 * Notes are required here too, but an asset item is never checked for them. So `device({ make: ''
 * })` is valid although its notes are empty.
 */
const device = (asset: Partial<AssetData> | Record<string, unknown>) =>
  item({ isAsset: true, isNormal: true, notesAreRequired: true }, { asset });
const account = { isVirtual: true, userIdIsRequired: true, passwordIsRequired: true };
const withNotes = { isNormal: true, notesAreRequired: true };
const all = { makeIsRequired: true, modelIsRequired: true, serialIsRequired: true };

// If several fields are missing, an asset item reports the first one and an account item the last
// one. With make, model and serial number all missing, the message is about the make. With user ID
// and password missing, it is about the password.
it.each([
  ['no required fields', item({ isNormal: true }), undefined],
  ['a missing make', device({ ...all, make: ' ', model: null }), 'Please add make.'],
  ['a missing model', device({ ...all, make: 'A' }), 'Please add model.'],
  [
    'a missing serial number',
    device({ ...all, make: 'A', model: 'B' }),
    'Please add serial number.',
  ],
  ['a missing make that is optional', device({ make: '' }), undefined],
  ['a missing user ID', item(account, { virtualPassword: 'x' }), 'Please add userid.'],
  ['a missing user ID and password', item(account), 'Please add password.'],
  [
    'a blank password',
    item(account, { virtualUserId: 'x', virtualPassword: ' ' }),
    'Please add password.',
  ],
  ['an optional account', item({ isVirtual: true }), undefined],
  ['missing notes but no notes field', item(withNotes), 'Please add notes.'],
  ['stored notes', item(withNotes, { notes: 'n' }), undefined],
  ['a blank notes field', item(withNotes, { hadNotesField: true }), undefined],
])('validates an item with %s', (_, handedOver, message) => {
  // Compares only the message, not the `field` of the error. A valid item gives undefined.
  expect(validateGrantorRequest(handedOver)?.message).toBe(message);
});

// Both items would fail with the default key "done", so these cases show that other keys skip the
// field checks.
it('requires no asset or account fields for a reminder or a rejection', () => {
  expect(validateGrantorRequest(device(all), 'remind')).toBeUndefined();
  expect(validateGrantorRequest(item(account), 'reject')).toBeUndefined();
  const refusal = { message: 'You can not reject this request.' };
  expect(validateGrantorRequest(item(account), 'reject', false)).toEqual(refusal);
});

it.each([
  [
    'the asset fields as entered',
    device({ make: ' A ', model: null }),
    { AssetMake: ' A ', AssetModel: '', AssetSerialNumber: '' },
  ],
  [
    'a required password without trimming it',
    item(account, { virtualUserId: ' x ', virtualPassword: ' y ' }),
    { VirtualUserId: 'x', VirtualPassword: ' y ' },
  ],
  [
    'an optional password after trimming it',
    item({ isVirtual: true }, { virtualPassword: ' y ' }),
    { VirtualUserId: '', VirtualPassword: 'y' },
  ],
  ['notes', item(withNotes, { notes: 'n' }), { Notes: 'n' }],
  [
    'the comment if the notes field is blank',
    item(withNotes, { notes: ' ', hadNotesField: true }),
    { Notes: 'c' },
  ],
  ['no comment as notes if there was no notes field', item(withNotes), { Notes: '' }],
  ['no notes if they are optional', item({ isNormal: true }, { notes: 'n' }), {}],
])('sends %s', (_, handedOver, fields) => {
  // The comment is "c" in each case, so `Notes: 'c'` proves that it replaced the notes. An
  // unexpected field fails the case even if it is an empty string.
  expect(grantorFields(handedOver, 'c')).toEqual(fields);
});

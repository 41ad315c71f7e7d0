import { expect, it } from 'vitest';
import type { AssetData, GrantorOptions } from '../core/api/approver/request-details';
import { grantorFields, validateGrantorRequest, type GrantorItemData } from './grantor-decision';

const item = (options: Partial<GrantorOptions>, entered: object = {}): GrantorItemData => ({
  options: options as GrantorOptions,
  ...{ virtualUserId: '', virtualPassword: '', notes: '' },
  ...entered,
});
const device = (asset: Partial<AssetData> | Record<string, unknown>) =>
  item({ isAsset: true, isNormal: true, notesAreRequired: true }, { asset });
const account = { isVirtual: true, userIdIsRequired: true, passwordIsRequired: true };
const withNotes = { isNormal: true, notesAreRequired: true };
const all = { makeIsRequired: true, modelIsRequired: true, serialIsRequired: true };

it.each([
  ['nothing needed', item({ isNormal: true }), undefined],
  ['no make', device({ ...all, make: ' ', model: null }), 'Please add make.'],
  ['no model', device({ ...all, make: 'A' }), 'Please add model.'],
  ['no serial', device({ ...all, make: 'A', model: 'B' }), 'Please add serial number.'],
  ['no make, optional', device({ make: '' }), undefined],
  ['no user id', item(account, { virtualPassword: 'x' }), 'Please add userid.'],
  ['neither', item(account), 'Please add password.'],
  ['blanks', item(account, { virtualUserId: 'x', virtualPassword: ' ' }), 'Please add password.'],
  ['an optional account', item({ isVirtual: true }), undefined],
  ['notes that nobody could enter', item(withNotes), 'Please add notes.'],
  ['notes as they were stored', item(withNotes, { notes: 'n' }), undefined],
  ['notes that were left blank', item(withNotes, { hadNotesField: true }), undefined],
])('checks %s', (_, handedOver, message) => {
  expect(validateGrantorRequest(handedOver)?.message).toBe(message);
});

it('asks for nothing that is handed over where nothing is', () => {
  expect(validateGrantorRequest(device(all), 'remind')).toBeUndefined();
  expect(validateGrantorRequest(item(account), 'reject')).toBeUndefined();
  const refusal = { message: 'You can not reject this request.' };
  expect(validateGrantorRequest(item(account), 'reject', false)).toEqual(refusal);
});

it.each([
  [
    'a device as it was typed',
    device({ make: ' A ', model: null }),
    { AssetMake: ' A ', AssetModel: '', AssetSerialNumber: '' },
  ],
  [
    'a required password with its blanks',
    item(account, { virtualUserId: ' x ', virtualPassword: ' y ' }),
    { VirtualUserId: 'x', VirtualPassword: ' y ' },
  ],
  [
    'an optional one without',
    item({ isVirtual: true }, { virtualPassword: ' y ' }),
    { VirtualUserId: '', VirtualPassword: 'y' },
  ],
  ['notes', item(withNotes, { notes: 'n' }), { Notes: 'n' }],
  ['else the comment', item(withNotes, { notes: ' ', hadNotesField: true }), { Notes: 'c' }],
  ['no comment as notes that nobody could enter', item(withNotes), { Notes: '' }],
  ['no notes that nobody asked for', item({ isNormal: true }, { notes: 'n' }), {}],
])('sends %s', (_, handedOver, fields) => {
  expect(grantorFields(handedOver, 'c')).toEqual(fields);
});

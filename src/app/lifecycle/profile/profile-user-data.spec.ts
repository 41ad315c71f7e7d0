import { describe, expect, it } from 'vitest';
import { lacksRequired, userDataOf, withEdit, withEdits } from './profile-user-data';

describe('the body of a saved profile', () => {
  const profile = {
    middleName: { value: 'Jo' },
    firstName: { value: 'Tina' },
    picture: { value: 'data:image/png;base64,T0xE' },
    phoneOtherBusinessNumbers: { value: null },
  };

  it('has all fifty fields, then those that only this server knows', () => {
    const body = userDataOf(profile, { firstName: { before: 'Tina', now: 'Tine' } });
    expect(Object.keys(body)).toHaveLength(51);
    expect(Object.entries(body).at(0)).toEqual(['firstName', 'Tine']);
    expect(Object.entries(body).at(-1)).toEqual(['middleName', 'Jo']);
    expect(body).toMatchObject({ confirmEmail: '', phoneOtherBusinessNumbers: [] });
  });

  it('has a picture only when a new one was chosen', () => {
    expect(userDataOf(profile, {})['picture']).toBe('');
    const picture = { before: '', now: 'data:image/jpeg;base64,TkVX' };
    expect(userDataOf(profile, { picture })['picture']).toBe('TkVX');
  });

  it.each([
    ['a', undefined, false],
    [0, undefined, false],
    [null, undefined, true],
    ['a', '  ', true],
    ['', 'a', false],
    [[], undefined, true],
    [['1'], ['', ' '], true],
    [[], ['', '1'], false],
  ])('lacks a required %j edited to %j: %s', (value, edit, isLacking) => {
    const required = { field: { value, isRequired: true, toDisplay: false } };
    const edits = edit === undefined ? {} : withEdit({}, 'field', value, edit);
    expect(lacksRequired(withEdits(required, edits))).toBe(isLacking);
  });

  it('undoes nothing that a colleague has changed meanwhile', () => {
    const phones = 'phoneOtherBusinessNumbers';
    let edits = withEdit({}, 'phoneMobileNumber', null, '5');
    edits = withEdit(edits, 'phoneMobileNumber', null, '');
    edits = withEdit(edits, phones, ['1', '2', '3'], ['1', '3b', '4']);
    const present = {
      phoneMobileNumber: { value: '0170' },
      [phones]: { value: ['2', '3', '5'] },
    };
    expect(userDataOf(present, edits)).toMatchObject({
      phoneMobileNumber: '0170',
      [phones]: ['3b', '4', '5'],
    });
  });
});

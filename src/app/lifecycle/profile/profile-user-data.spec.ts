import { describe, expect, it } from 'vitest';
import { lacksRequired, userDataOf } from './profile-user-data';

describe('the body of a saved profile', () => {
  const profile = {
    middleName: { value: 'Jo' },
    firstName: { value: 'Tina' },
    picture: { value: 'data:image/png;base64,T0xE' },
    phoneOtherBusinessNumbers: { value: null },
  };

  it('has all fifty fields, then those that only this server knows', () => {
    const body = userDataOf(profile, { firstName: 'Tine' });
    expect(Object.keys(body)).toHaveLength(51);
    expect(Object.entries(body).at(0)).toEqual(['firstName', 'Tine']);
    expect(Object.entries(body).at(-1)).toEqual(['middleName', 'Jo']);
    expect(body).toMatchObject({ confirmEmail: '', phoneOtherBusinessNumbers: [] });
  });

  it('has a picture only when a new one was chosen', () => {
    expect(userDataOf(profile, {})['picture']).toBe('');
    expect(userDataOf(profile, { picture: 'data:image/jpeg;base64,TkVX' })['picture']).toBe('TkVX');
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
    expect(lacksRequired(required, edit === undefined ? {} : { field: edit })).toBe(isLacking);
  });
});

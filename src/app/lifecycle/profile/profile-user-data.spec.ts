import { describe, expect, it } from 'vitest';
import { hasEmptyRequiredField, toUserData, withEdit, withEdits } from './profile-user-data';

describe('the request body for saving a profile', () => {
  const profile = {
    middleName: { value: 'Jo' },
    firstName: { value: 'Tina' },
    picture: { value: 'data:image/png;base64,T0xE' },
    phoneOtherBusinessNumbers: { value: null },
  };

  it('contains all fifty standard fields, followed by additional fields of the server', () => {
    const body = toUserData(profile, { firstName: { before: ['Tina'], now: 'Tine' } });
    expect(Object.keys(body)).toHaveLength(51);
    expect(Object.entries(body).at(0)).toEqual(['firstName', 'Tine']);
    expect(Object.entries(body).at(-1)).toEqual(['middleName', 'Jo']);
    expect(body).toMatchObject({ confirmEmail: '', phoneOtherBusinessNumbers: [] });
  });

  it('contains a picture only if the user has selected a new one', () => {
    expect(toUserData(profile, {})['picture']).toBe('');
    const picture = { before: [''], now: 'data:image/jpeg;base64,TkVX' };
    expect(toUserData(profile, { picture })['picture']).toBe('TkVX');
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
  ])('is incomplete if the required value %j is edited to %j: %s', (value, edit, isLacking) => {
    const required = { field: { value, isRequired: true, toDisplay: false } };
    const edits = edit === undefined ? {} : withEdit({}, required, { field: edit });
    expect(hasEmptyRequiredField(withEdits(required, edits))).toBe(isLacking);
  });

  it('keeps changes that other users have made since the profile was loaded', () => {
    const phones = 'phoneOtherBusinessNumbers';
    const loaded = { phoneMobileNumber: { value: null }, [phones]: { value: ['1', '2', '3'] } };
    let edits = withEdit({}, loaded, { phoneMobileNumber: '5' });
    edits = withEdit(edits, loaded, { phoneMobileNumber: '' });
    edits = withEdit(edits, loaded, { [phones]: ['1', '3b', '4'] });
    const present = {
      phoneMobileNumber: { value: '0170' },
      [phones]: { value: ['2', '3', '5'] },
    };
    expect(toUserData(present, edits)).toMatchObject({
      phoneMobileNumber: '0170',
      [phones]: ['3b', '4', '5'],
    });
  });

  it('contains values restored after no response arrived, and values added by others', () => {
    const phones = 'phoneOtherBusinessNumbers';
    const loaded = { phoneHomeNumber: { value: '1' }, [phones]: { value: ['1', '2'] } };
    const wrong = { phoneHomeNumber: '7', [phones]: ['1', '3'] };
    const sent = withEdit({}, loaded, wrong);
    const back = { phoneHomeNumber: '1', [phones]: ['1', '2'] };
    const edits = withEdit(sent, loaded, back, [sent]);
    const present = { phoneHomeNumber: { value: '7' }, [phones]: { value: ['1', '3', '5'] } };
    expect(toUserData(present, edits)).toMatchObject({ ...back, [phones]: ['1', '2', '5'] });
  });

  it('contains the selected manager and domain, even if the manager has changed since', () => {
    const managed = (domain: string, userId: string) => ({
      orgManagerDomain: { value: domain },
      orgManagerUserId: { value: userId },
    });
    const chosen = { orgManagerDomain: 'HARBOR', orgManagerUserId: 'hugo.ivy' };
    const edits = withEdit({}, managed('HARBOR', 'anna.reed'), chosen);
    expect(toUserData(managed('DOCKS', 'rosa.stone'), edits)).toMatchObject(chosen);
  });

  it('omits a phone number that was emptied, but contains an empty number that was added', () => {
    const profile = { phoneOtherBusinessNumbers: { value: ['1', '2'] } };
    const edits = withEdit({}, profile, { phoneOtherBusinessNumbers: ['', '2', ''] });
    expect(toUserData(profile, edits)['phoneOtherBusinessNumbers']).toEqual(['2', '']);
  });
});

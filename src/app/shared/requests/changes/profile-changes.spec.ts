/*
 * Tests which differences between a stored and a requested profile become rows, and with which
 * texts. The table covers case, order and empty values.
 */
import { describe, expect, it } from 'vitest';
import { profileChanges } from './profile-changes';

describe('the profile changes of a request', () => {
  it.each([
    ['Pilot', 'pilot', [['Pilot', 'pilot']]],
    ['Pilot', undefined, [['Pilot', '']]],
    [null, '', []],
    [[], undefined, []],
    [['1', '2'], ['1', '2'], []],
    [['1', '2'], ['2', '1'], [['1, 2', '2, 1']]],
    [[null, '1'], ['1', '', '2'], [['1', '1, 2']]],
  ])('compare the current value %j with the requested value %j', (value, wanted, shown) => {
    const groups = profileChanges({ notes: { value, toDisplay: true } }, { notes: wanted });
    // Groups without rows or a picture are dropped, so equal values give an empty list here.
    const rows = groups.flatMap((group) => group.rows);
    expect(rows.map(({ before, after }) => [before.value, after.value])).toEqual(shown);
  });

  it('omit hidden attributes, and include a new picture', () => {
    // Without `toDisplay`, the changed notes give no row. The picture alone keeps the group.
    expect(profileChanges({ notes: { value: 'a' } }, { notes: 'b', picture: 'TkVX' })).toEqual([
      { title: 'Personal Info', picture: 'data:image/png;base64,TkVX', rows: [] },
    ]);
  });
});

import { describe, expect, it } from 'vitest';
import { profileChanges } from './profile-changes';

describe('what a request changes of a profile', () => {
  it.each([
    ['Pilot', 'pilot', [['Pilot', 'pilot']]],
    ['Pilot', undefined, [['Pilot', '']]],
    [null, '', []],
    [[], undefined, []],
    [['1', '2'], ['1', '2'], []],
    [['1', '2'], ['2', '1'], [['1, 2', '2, 1']]],
    [[null, '1'], ['1', '', '2'], [['1', '1, 2']]],
  ])('from %j to %j', (value, wanted, shown) => {
    const groups = profileChanges({ notes: { value, toDisplay: true } }, { notes: wanted });
    const rows = groups.flatMap((group) => group.rows);
    expect(rows.map(({ before, after }) => [before.value, after.value])).toEqual(shown);
  });

  it('leaves out what is hidden, and shows a new picture by itself', () => {
    expect(profileChanges({ notes: { value: 'a' } }, { notes: 'b', picture: 'TkVX' })).toEqual([
      { title: 'Personal Info', picture: 'data:image/png;base64,TkVX', rows: [] },
    ]);
  });
});

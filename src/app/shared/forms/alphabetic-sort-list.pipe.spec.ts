/*
 * Checks the order of the sorted list, and that the original stays unchanged.
 */
import { expect, it } from 'vitest';
import { AlphabeticSortListPipe } from './alphabetic-sort-list.pipe';

it('sorts a copy of the list, ignoring case, accents and surrounding spaces', () => {
  const names = [' beta', 'Älpha', 'alpha', 'Alpha'];
  // The three spellings of "alpha" compare as equal, so the stable sort keeps their original
  // order.
  expect(AlphabeticSortListPipe.transformation(names)).toEqual([
    'Älpha',
    'alpha',
    'Alpha',
    ' beta',
  ]);
  expect(names[0]).toBe(' beta');
  expect(AlphabeticSortListPipe.transformation([{ n: 'b' }, { n: 'a' }], ({ n }) => n)).toEqual([
    { n: 'a' },
    { n: 'b' },
  ]);
});

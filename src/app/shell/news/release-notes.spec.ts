import { expect, it } from 'vitest';
import { byModule } from './release-notes';

it('lists modules with numeric IDs first, in ascending order, and the others in their original order', () => {
  const notes = ['10', 'alpha', '2', '10', '02'].map((id, index) => ({
    module: { id, name: id, icon: '' },
    description: String(index),
  }));
  const groups = byModule([...notes, { description: 'of no module' }]);
  expect(groups.map(({ id, notes }) => [id, notes.length])).toEqual([
    ['2', 1],
    ['10', 2],
    ['alpha', 1],
    ['02', 1],
    ['', 1],
  ]);
});

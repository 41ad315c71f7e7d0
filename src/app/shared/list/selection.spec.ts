/*
 * Runs `selection` against a signal of rows that is replaced between checks, so stored IDs and
 * listed rows stop matching.
 */
import { signal } from '@angular/core';
import { expect, it } from 'vitest';
import { selection } from './selection';

it('identifies rows by ID, and counts only selected rows that are listed', () => {
  const rows = signal([{ id: 1 }, { id: 2 }, { id: 3 }]);
  const picked = selection(rows, ({ id }) => id);
  picked.toggle({ id: 3 });
  picked.toggle({ id: 1 });
  expect(picked.selected()).toEqual([{ id: 1 }, { id: 3 }]);

  // ID 1 stays stored but isn't listed, so one of one rows counts.
  rows.set([{ id: 3 }]);
  expect([picked.count(), picked.isAll()]).toEqual([1, true]);
  rows.set([]);
  expect([picked.count(), picked.isAll()]).toEqual([0, false]);
  rows.set([{ id: 1 }, { id: 2 }]);
  expect(picked.selected()).toEqual([{ id: 1 }]);
});

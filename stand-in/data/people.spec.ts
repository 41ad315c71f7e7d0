/*
 * Guards the sample users against mistakes such as a repeated number or a misspelled manager.
 */
import { expect, it } from 'vitest';
import { findPerson, people } from './people.ts';
import { staff } from './staff.ts';
import { imageOf } from './user-records.ts';

it('all users have different numbers and user IDs, and every manager exists', () => {
  const all = people();
  expect(new Set(all.map(({ number }) => number)).size).toBe(all.length);
  expect(new Set(all.map(({ userId }) => userId)).size).toBe(all.length);
  // Users without a manager are fine. Comparing lists shows the offending users on failure.
  expect(all.filter(({ manager }) => manager && !findPerson(manager))).toEqual([]);
});

it('all staff members have different pictures', () => {
  // Relies on staff coming first in `people()`, and skips those without a picture.
  const pictures = people().slice(0, staff.length).map(imageOf).filter(Boolean);
  expect(new Set(pictures).size).toBe(pictures.length);
});

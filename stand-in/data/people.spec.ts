import { expect, it } from 'vitest';
import { findPerson, people } from './people.ts';
import { staff } from './staff.ts';
import { imageOf } from './user-records.ts';

it('gives no two people one number or one user id, and nobody an unknown manager', () => {
  const all = people();
  expect(new Set(all.map(({ number }) => number)).size).toBe(all.length);
  expect(new Set(all.map(({ userId }) => userId)).size).toBe(all.length);
  expect(all.filter(({ manager }) => manager && !findPerson(manager))).toEqual([]);
});

it('draws no two of the staff alike', () => {
  const pictures = people().slice(0, staff.length).map(imageOf).filter(Boolean);
  expect(new Set(pictures).size).toBe(pictures.length);
});

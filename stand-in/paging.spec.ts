/*
 * Checks how a list is cut into pages: the page and the size may be numbers or text, and a page
 * below 1 or a missing size gives the whole list as one page.
 */
import { expect, it } from 'vitest';
import { pageOf } from './paging.ts';

it.each([
  ['abcde', 1, 2, 'ab', 3],
  ['abcde', '3', '2', 'e', 3],
  ['abcd', 3, 2, '', 2],
  ['', 1, 2, '', 1],
  ['abcde', 0, 2, 'abcde', 1],
  ['abcde', '-1', 2, 'abcde', 1],
  ['abcde', 1, undefined, 'abcde', 1],
])(
  'in "%s", page %j of size %j contains "%s", and there are %i pages',
  (all, page, size, rows, maxPageNumber) => {
    expect(pageOf([...all], page, size)).toEqual({ rows: [...rows], maxPageNumber });
  },
);

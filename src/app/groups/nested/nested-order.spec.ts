/*
 * Runs `sortableGroups` on a real paged list with two fixed pages, and checks that a sort orders
 * the loaded page while the next page lands at the end.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { expect, it } from 'vitest';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import { pagedList } from '../../shared/list/paged-list';
import { nestedSorts, sortableGroups } from './nested-order';

/**
 * Aaron would come first by name and by member count (99), so its last place shows that later rows
 * aren't sorted in. The count 10 before 9 shows a numeric comparison.
 */
const pages = [
  [
    { name: 'beta', memberCount: 9, expirationDateTime: '2031-01-01' },
    { name: 'gamma', memberCount: -1, expirationDateTime: '1970-01-01T00:00:00' },
    { name: 'Alpha', memberCount: 10, expirationDateTime: '2030-01-01' },
  ],
  [{ name: 'Aaron', memberCount: 99 }],
] as ManagedGroup[][];

it.each([
  ['Name', 'Alpha beta gamma Aaron'],
  ['Expiration Date', 'gamma beta Alpha Aaron'],
  ['Member Number', 'Alpha beta gamma Aaron'],
])('sorts the loaded rows by %s, and adds later pages at the end', (text, names) => {
  const order = TestBed.runInInjectionContext(() =>
    sortableGroups(
      pagedList<boolean, ManagedGroup>({
        query: signal(true),
        load: (_, page) => of({ rows: pages[page - 1], maxPageNumber: 2 }),
        id: ({ name }) => name,
      }),
    ),
  );
  // The first page must be loaded before `sort`, which records positions only for the rows present
  // at that moment.
  TestBed.tick();
  order.sort(nestedSorts.find((option) => option.text === text)!);
  order.list.loadMore();
  expect(
    order.list
      .rows()
      .map(({ name }) => name)
      .join(' '),
  ).toBe(names);
});

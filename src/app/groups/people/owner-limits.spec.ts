/*
 * Checks both owner limits at their edges, where one more person changes the result.
 */
import { expect, it } from 'vitest';
import { minOwnersError, maxOwnersError } from './owner-limits';

const people = (...guids: string[]) =>
  guids.map((objectGUID) => ({ domain: 'HARBOR', userId: objectGUID, objectGUID }));

// 98 + 2 is exactly 100 and allowed, while 99 + 2 is 101. In the last row, `owner` is already
// counted, so 99 + 1 passes.
it.each([
  [98, ['a', 'b'], false],
  [99, ['a', 'b'], true],
  [99, ['a', 'owner'], false],
])('with %i owners, adding %j exceeds the limit: %s', (ownersCount, added, isRefused) => {
  const owners = { ownersCount, ownerGUIDs: ['owner'] };
  expect(!!maxOwnersError(owners, people(...added))).toBe(isRefused);
});

it.each([
  [3, ['a'], false],
  [3, ['a', 'b'], true],
])('with %i owners, removing %j leaves too few: %s', (ownersCount, removed, isRefused) => {
  expect(!!minOwnersError({ ownersCount }, people(...removed))).toBe(isRefused);
});

import { expect, it } from 'vitest';
import { bulkResults } from './row-results';

const entry = (requestId: number, responseCode: number) => ({ requestId, responseCode });

it.each([
  [{ ticketId: 5 }, { refusals: [null, null], isQueued: true }],
  [[entry(2, 0), entry(1, -1)], { refusals: ['', null], isQueued: false }],
  [[entry(1, 0)], { refusals: [null, ''], isQueued: false }],
  [[], undefined],
  [null, undefined],
  [{ responseCode: 0 }, undefined],
])('reads %j', (reply, results) => {
  expect(bulkResults(reply, [1, 2])).toEqual(results);
});

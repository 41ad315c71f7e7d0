/*
 * Tests how `bulkOutcome` divides the sent requests 1 and 2 by the server's reply.
 */
import { expect, it } from 'vitest';
import { bulkOutcome } from './bulk-outcome';

const entry = (requestId: number, responseCode: number) => ({ requestId, responseCode });

// Only code 0 counts as decided. In the third case, request 2 is refused because the reply omits
// it.
it.each([
  [{ ticketId: 5 }, { decided: [1, 2], refused: [], isQueued: true }],
  [[entry(1, -1), entry(2, 0)], { decided: [2], refused: [1], isQueued: false }],
  [[entry(1, 0)], { decided: [1], refused: [2], isQueued: false }],
  [[], undefined],
  [null, undefined],
  [{ responseCode: 0 }, undefined],
])('reads %j', (reply, outcome) => {
  expect(bulkOutcome(reply, [1, 2])).toEqual(outcome);
});

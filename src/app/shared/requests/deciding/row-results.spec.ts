/*
 * Checks how the reply to a decision on several requests becomes one result per request, and how
 * the refusals are put into a message.
 */
import { expect, it } from 'vitest';
import { bulkResults, refusalsText } from './row-results';

const entry = (requestId: number, responseCode: number) => ({ requestId, responseCode });

// Refusals follow the order of the requested IDs, not of the reply: null means accepted, and an
// empty text means refused without a reason. A request that the reply leaves out, such as 2 in the
// third case, counts as refused.
it.each([
  [{ ticketId: 5 }, { refusals: [null, null], isQueued: true }],
  [[entry(2, 0), entry(1, -1)], { refusals: ['', null], isQueued: false }],
  [[entry(1, 0)], { refusals: [null, ''], isQueued: false }],
  [[], undefined],
  [null, undefined],
  [{ responseCode: 0 }, undefined],
])('parses the response %j', (reply, results) => {
  expect(bulkResults(reply, [1, 2])).toEqual(results);
});

it('lists the refused requests if the decision was accepted for others', () => {
  const refusal = (title: string, text: string | null = '') => ({
    subject: { title, lines: [], rows: [] },
    text,
  });
  const kept = [refusal('VPN Access'), refusal('Radar Feed', 'Locked.')];
  const permissions = 'Verify your permissions to act on the';
  expect(refusalsText(kept, [refusal('Crew')], true).split('\n')).toEqual([
    `Successful only for some requests. ${permissions} unsuccessful ones.`,
    'VPN Access',
    'Locked.',
    'Radar Feed',
    'No longer need your decision:',
    'Crew',
  ]);
  // Without a reason or any success, the general sentence is enough and the title is left out.
  expect(refusalsText([refusal('VPN Access')], [], false)).toBe(
    `Failed! ${permissions} selected items.`,
  );
});

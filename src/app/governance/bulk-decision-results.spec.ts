/*
 * Checks how replies of different shapes are spread over three assignments, including too few
 * results, malformed entries and replies without results.
 */
import { expect, it } from 'vitest';
import { bulkDecisionResults } from './bulk-decision-results';

const general = 'Something went wrong. Please try again later.';
const results = (...texts: (string | null)[]) => texts.map((errorMessage) => ({ errorMessage }));

// Null means accepted, while an empty text becomes the general message. Two results for three
// assignments repeat the first one.
it.each([
  [results('Closed.', null, ''), ['Closed.', null, general]],
  [results(null), [null, null, null]],
  [results('Closed.', null), ['Closed.', 'Closed.', 'Closed.']],
  [
    [null, { message: 'An error has occurred.' }, ...results(null)],
    [general, general, null],
  ],
  [[], undefined],
  ['<html>', undefined],
])('for three assignments, reads the response %j as %j', (reply, refusals) => {
  expect(bulkDecisionResults(reply, 3)?.refusals).toEqual(refusals);
});

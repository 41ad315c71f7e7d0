/*
 * Checks how the results for several assignments are combined into one outcome and its text.
 */
import { expect, it } from 'vitest';
import { multiOutcome } from './multi-outcome';

const general = 'Something went wrong. Please try again later.';
// The count defaults to the number of results. One row passes 2 for a single result, so the second
// assignment counts as unconfirmed. In the mixed row, "Gone." occurs twice but is listed once.
it.each([
  [[{ errorMessage: null }, { errorMessage: null }], { kind: 'done' }],
  [[{ errorMessage: 'Closed.' }, { errorMessage: null }], { kind: 'refused', text: 'Closed.' }],
  [[{ errorMessage: '' }], { kind: 'refused', text: general }],
  [
    [null, 'Gone.', 'Closed.', 'Gone.', ''].map((errorMessage) => ({ errorMessage })),
    { kind: 'partly', text: `Gone.\nClosed.\n${general}` },
  ],
  [[{ errorMessage: null }], { kind: 'partly', text: general }, 2],
  [[], { kind: 'refused', text: general }],
  ['<html>', { kind: 'refused', text: general }],
  [[null], { kind: 'refused', text: general }],
  [[{ message: 'An error has occurred.' }], { kind: 'refused', text: general }],
])('takes the answer %j to many decisions for %o', (results, outcome, count = results.length) => {
  expect(multiOutcome(results, count)).toEqual(outcome);
});

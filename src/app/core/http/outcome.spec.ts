/*
 * Checks how `parseOutcome` sorts differently shaped responses into done, filed or refused, with
 * "Failed." as the text if the response has no usable message.
 */
import { expect, it } from 'vitest';
import { parseOutcome } from './outcome';

// A code outranks `result`: 13 with `result: true` is refused. Without a code, the truthy 17 means
// done.
it.each([
  [{ responseCode: 0 }, 'done'],
  [{ returnCode: 0, message: 'Fine.' }, 'done'],
  [{ result: 17, message: 'Created.' }, 'done'],
  [{ responseCode: 13, ticketId: 5 }, 'filed'],
  [{ responseCode: 0, ticketId: 0 }, 'done'],
  [{ responseCode: 13, message: 'No.' }, 'No.'],
  [{ responseCode: 13, result: true, Message: 'No.' }, 'No.'],
  [{ returnCode: -9, message: '', resultMessage: 'No.' }, 'No.'],
  [{ result: null, message: 'Closed.' }, 'Closed.'],
  [{ result: false }, 'Failed.'],
  [{ returnCode: 5, message: { id: 1 } }, 'Failed.'],
  [{}, 'Failed.'],
  [null, 'Failed.'],
  ['<html>', 'Failed.'],
])('the response %j is read as %s', (reply, expected) => {
  const outcome = parseOutcome(reply, 'Failed.');
  expect(outcome.kind === 'refused' ? outcome.text : outcome.kind).toBe(expected);
});

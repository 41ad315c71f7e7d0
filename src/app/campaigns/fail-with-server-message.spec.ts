/*
 * Checks which text the user gets to see after a failed request, by sending the error through
 * `failWithServerMessage` and then `failureText`.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { firstValueFrom, throwError } from 'rxjs';
import { expect, it } from 'vitest';
import { failureText } from '../core/http/outcome';
import { AppMessages } from '../core/constants/app-messages';
import { failWithServerMessage } from './fail-with-server-message';

// An empty `message` is skipped in favor of `title`. A body of null or HTML provides no message,
// so the text depends on the HTTP status instead.
it.each([
  [403, { message: 'Rita is changing it.' }, 'Rita is changing it.'],
  [500, { title: 'Too many', message: '' }, 'Too many'],
  [500, { title: 'Too many', message: 'Five at most.' }, 'Five at most.'],
  [403, null, AppMessages.YOU_DO_NOT_HAVE_PERMISSION_TO_PERFORM],
  [500, '<h1>Down</h1>', AppMessages.SOMETHING_WENT_WRONG],
])('returns the right message for status %s and the body %j', async (status, error, expected) => {
  const call = throwError(() => new HttpErrorResponse({ status, error }));
  // `catch` turns the rejection into an ordinary value, so that the error itself can be examined.
  // The order of the arguments gives `message` precedence.
  const failure = await firstValueFrom(call.pipe(failWithServerMessage('message', 'title'))).catch(
    (caught: unknown) => caught,
  );
  expect(failureText(failure)).toBe(expected);
});

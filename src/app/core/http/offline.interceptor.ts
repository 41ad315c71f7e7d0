import {
  HttpErrorResponse,
  HttpResponse,
  type HttpInterceptorFn,
  type HttpRequest,
} from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, tap, timeout, TimeoutError } from 'rxjs';
import { RecordChanges } from '../events/record-changes';
import { UtilityService } from '../feedback/utility.service';
import { PendingChanges } from './pending-changes';
import { NoResponse } from './refusal';
import { NO_RESPONSE_MESSAGE, EXTRA_TIMEOUT } from './request-options';
import { startsOrEndsSession } from './servers';

/** Of the server itself or of what stands before it: whether it has done the work, nobody knows. */
const NO_RESPONSE_STATUSES = [0, 408, 502, 503, 504];
/** In ms. So late a browser may notice that the network is gone. Before, lists would fail to load, with a message of their own. */
const LATE_NOTICE = 2000;

/** Says so when no answer comes: to a change, that it may have been done; otherwise, that there is no network. */
export const offlineInterceptor: HttpInterceptorFn = (request, next) => {
  // Nobody waits for these: a sign-out on this device is complete without them.
  if (startsOrEndsSession(request.url)) return next(request);
  const utility = inject(UtilityService);
  const words = request.context.get(NO_RESPONSE_MESSAGE);
  if (!words) {
    return next(request).pipe(
      tap({
        error: () => {
          if (!utility.internetConnected()) void utility.displayNoConnectionAlert();
        },
      }),
    );
  }

  const changes = inject(RecordChanges);
  const answer = inject(PendingChanges).track(next(request));
  return answer.pipe(
    timeout({ each: timeoutFor(request) }),
    catchError((cause: unknown) => {
      const isGivenUp = cause instanceof TimeoutError;
      if (!isGivenUp && !isUnanswered(cause)) throw cause;
      const isCutOff = cause instanceof HttpErrorResponse && !cause.status;
      if (isCutOff) setTimeout(() => changes.reportUnknownOutcome(), LATE_NOTICE);
      else changes.reportUnknownOutcome();
      // It goes on, and what lists have loaded meanwhile may be out of date by its end.
      if (isGivenUp) {
        answer.subscribe({
          next: (event) => event instanceof HttpResponse && changes.reportUnknownOutcome(),
          error: () => undefined,
        });
      }
      throw new NoResponse(words, { cause });
    }),
  );
};

/** A minute, and for a file as long as it takes to send it on a slow network. */
function timeoutFor({ body, context }: HttpRequest<unknown>) {
  return 60_000 + context.get(EXTRA_TIMEOUT) + (body instanceof Blob ? body.size / 100 : 0);
}

/** Also where the answer was cut off, or a page of HTML stands in its place. */
function isUnanswered(error: unknown) {
  return (
    error instanceof HttpErrorResponse &&
    (error.status < 300 || NO_RESPONSE_STATUSES.includes(error.status))
  );
}

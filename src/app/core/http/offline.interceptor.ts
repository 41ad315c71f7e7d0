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
import { startsOrEndsSession, verifiesIdentity } from './servers';

/** Status codes that count as no response. They don't show whether the request was carried out. */
const NO_RESPONSE_STATUSES = [0, 408, 502, 503, 504];
/**
 * Time in ms that a browser may need to notice that it's offline. Lists wait for this time before
 * they reload. Otherwise, each list would show its own error message.
 */
const OFFLINE_DETECTION_DELAY = 2000;

/**
 * Informs the user if there is no response. For a change, the message says that it may have been
 * carried out. For other requests, it says that there is no network.
 *
 * Changes end after a minute, and so do the requests of a sign-in or identity verification.
 */
export const offlineInterceptor: HttpInterceptorFn = (request, next) => {
  // Ignore failures of requests that only accompany a sign-in or logout, because the sign-in or
  // logout is complete without them.
  if (startsOrEndsSession(request.url)) return next(request);
  const utility = inject(UtilityService);
  const noResponseMessage = request.context.get(NO_RESPONSE_MESSAGE);
  if (!noResponseMessage) {
    const response = next(request);
    const isLimited = verifiesIdentity(request.url);
    return (isLimited ? response.pipe(timeout({ each: timeoutFor(request) })) : response).pipe(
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
      if (!isGivenUp && !hasNoResponse(cause)) throw cause;
      const isCutOff = cause instanceof HttpErrorResponse && !cause.status;
      if (isCutOff) setTimeout(() => changes.reportUnknownOutcome(), OFFLINE_DETECTION_DELAY);
      else changes.reportUnknownOutcome();
      // After a timeout, the request continues in the background. When it ends, reload the lists
      // again, because they may have been loaded before the change was made.
      if (isGivenUp) {
        answer.subscribe({
          next: (event) => event instanceof HttpResponse && changes.reportUnknownOutcome(),
          error: () => undefined,
        });
      }
      throw new NoResponse(noResponseMessage, { cause });
    }),
  );
};

/**
 * Returns how long to wait for a response: one minute, plus `EXTRA_TIMEOUT`, plus the time to send
 * a file on a slow network.
 */
function timeoutFor({ body, context }: HttpRequest<unknown>) {
  return 60_000 + context.get(EXTRA_TIMEOUT) + (body instanceof Blob ? body.size / 100 : 0);
}

/**
 * Returns whether there was no usable response. This includes incomplete responses, and HTML pages
 * instead of a response.
 */
function hasNoResponse(error: unknown) {
  return (
    error instanceof HttpErrorResponse &&
    (error.status < 300 || NO_RESPONSE_STATUSES.includes(error.status))
  );
}

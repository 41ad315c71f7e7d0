import { HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, throwError } from 'rxjs';
import { UtilityService } from '../feedback/utility.service';
import { NoAnswer } from './refusal';
import { IF_UNANSWERED } from './request-options';
import { isAsideOfSession } from './servers';

/** Of the server itself or of what stands before it: whether it has done the work, nobody knows. */
const SILENT = [0, 408, 502, 503, 504];

/** Says so when no answer comes: to a change, that it may have been done; otherwise, that there is no network. */
export const offlineInterceptor: HttpInterceptorFn = (request, next) => {
  // Nobody waits for these: a sign-out on this device is complete without them.
  if (isAsideOfSession(request.url)) return next(request);
  const utility = inject(UtilityService);
  const ifUnanswered = request.context.get(IF_UNANSWERED);
  return next(request).pipe(
    catchError((error: unknown) => {
      if (ifUnanswered && isUnanswered(error)) {
        return throwError(() => new NoAnswer(ifUnanswered, { cause: error }));
      }
      if (!utility.internetConnected()) void utility.displayNoConnectionAlert();
      return throwError(() => error);
    }),
  );
};

/** Also where the answer was cut off, or a page of HTML stands in its place. */
function isUnanswered(error: unknown) {
  return (
    error instanceof HttpErrorResponse && (error.status < 300 || SILENT.includes(error.status))
  );
}

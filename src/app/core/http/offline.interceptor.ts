import {
  HttpErrorResponse,
  HttpResponse,
  type HttpInterceptorFn,
  type HttpRequest,
} from '@angular/common/http';
import { inject } from '@angular/core';
import { Observable, tap } from 'rxjs';
import { RowNews } from '../events/row-news';
import { workOfCall } from '../events/work';
import { tellUnanswered } from '../feedback/tell-failure';
import { UtilityService } from '../feedback/utility.service';
import { OVERDUE, overdueSince } from './overdue';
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
  const words = request.context.get(IF_UNANSWERED);
  if (!words) {
    return next(request).pipe(
      tap({
        error: () => {
          if (!utility.internetConnected()) void utility.displayNoConnectionAlert();
        },
      }),
    );
  }

  const news = inject(RowNews);
  return new Observable((caller) => {
    const begun = performance.now();
    const answered = new AbortController();
    let isOverdue = false;
    const clock = setTimeout(() => {
      isOverdue = true;
      const work = workOfCall(begun);
      if (work) work.isOverdue = true;
      tellUnanswered(utility, words, answered.signal, work);
      news.doubt();
      overdueSince.next(begun);
      caller.next(OVERDUE);
    }, patienceFor(request));
    const call = next(request).subscribe({
      next(event) {
        if (event instanceof HttpResponse) answered.abort();
        caller.next(event);
      },
      error(error) {
        if (!isUnanswered(error)) {
          answered.abort();
          caller.error(error);
        } else if (isOverdue) {
          // That it may have been done has been told.
          caller.complete();
        } else {
          news.doubt();
          caller.error(new NoAnswer(words, { cause: error }));
        }
      },
      complete: () => caller.complete(),
    });
    return () => {
      clearTimeout(clock);
      call.unsubscribe();
    };
  });
};

/** A minute, and for a file as long as it takes to send it on a slow network. */
function patienceFor({ body }: HttpRequest<unknown>) {
  return 60_000 + (body instanceof Blob ? body.size / 100 : 0);
}

/** Also where the answer was cut off, or a page of HTML stands in its place. */
function isUnanswered(error: unknown) {
  return (
    error instanceof HttpErrorResponse && (error.status < 300 || SILENT.includes(error.status))
  );
}

import type { HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { tap } from 'rxjs';
import { UtilityService } from '../feedback/utility.service';
import { isAsideOfSession } from './servers';

/** Says so when a request fails because there is no network. */
export const offlineInterceptor: HttpInterceptorFn = (request, next) => {
  // Nobody waits for these: a sign-out on this device is complete without them.
  if (isAsideOfSession(request.url)) return next(request);
  const utility = inject(UtilityService);
  return next(request).pipe(
    tap({
      error: () => {
        if (!utility.internetConnected()) void utility.displayNoConnectionAlert();
      },
    }),
  );
};

import type { HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { tap } from 'rxjs';
import { UtilityService } from '../feedback/utility.service';

/** Says so when a request fails because there is no network. */
export const offlineInterceptor: HttpInterceptorFn = (request, next) => {
  const utility = inject(UtilityService);
  return next(request).pipe(
    tap({
      error: () => {
        if (!utility.internetConnected()) void utility.displayNoConnectionAlert();
      },
    }),
  );
};

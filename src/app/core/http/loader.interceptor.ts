import { HttpResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { filter, finalize } from 'rxjs';
import { LoadingService } from '../feedback/loading.service';
import { AuthService } from '../session/auth.service';
import { isOnServer, isOnCompanyServer, isSingleSignOn, rdsUrl } from './servers';

/**
 * Shows the loading overlay while requests are running. Requests with the header `show-loader:
 * false` don't show it, and neither do GET requests to the single-sign-on service.
 */
export const loaderInterceptor: HttpInterceptorFn = (request, next) => {
  const loading = inject(LoadingService);
  const { url, method } = request;
  const sent = request.clone({ headers: request.headers.delete('show-loader') });
  if (!isOnCompanyServer(url, inject(AuthService)) && !isOnServer(url, rdsUrl)) return next(sent);
  const asks =
    request.headers.get('show-loader') !== 'false' && !(method === 'GET' && isSingleSignOn(url));
  loading.runningEndpoints++;
  const cover = asks && loading.showLoader();
  return next(sent).pipe(
    filter((event) => event instanceof HttpResponse),
    finalize(() => {
      loading.runningEndpoints--;
      // Hide the overlay only after the current task. If the page sends its next request at once,
      // the overlay stays visible and keeps its `z-index`.
      if (cover) queueMicrotask(() => loading.dismissLoader(cover));
    }),
  );
};

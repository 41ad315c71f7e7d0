import { HttpResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { filter, finalize } from 'rxjs';
import { LoadingService } from '../feedback/loading.service';
import { AuthService } from '../session/auth.service';
import { isOnServer, isOnCompanyServer, isSingleSignOn, rdsUrl } from './servers';

/** Shows the loading overlay during requests, unless their `show-loader` header is false. */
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
      // If the response leads to another request at once, the overlay stays where it is.
      if (cover) queueMicrotask(() => loading.dismissLoader(cover));
    }),
  );
};

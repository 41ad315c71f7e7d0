import { HttpResponse, type HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, of, tap } from 'rxjs';
import { UtilityService } from '../feedback/utility.service';
import { AuthService } from '../session/auth.service';
import { ReturnCode } from '../vocabulary/return-codes';
import { isReply } from './outcome';

/** Notices when the session of the person being helped has ended. Failed calls arrive as their text. */
export const watchHelpDeskSession: HttpInterceptorFn = (request, next) => {
  const auth = inject(AuthService);
  const router = inject(Router);
  const utility = inject(UtilityService);

  async function askForUserAgain() {
    if (!auth.loggedIn()) return;
    const [module, subModule] = router.url.split(/[/?#]/).filter(Boolean);
    const answer = await utility.ask({
      type: 'error',
      header: 'Please Re-select the user to assist',
      message: 'The target user MFA session has expired, please re-select the user.',
    });
    if (answer) await router.navigateByUrl(`/${module}/${subModule}/user-selector`);
  }

  return next(request).pipe(
    tap((event) => {
      const body = event instanceof HttpResponse ? event.body : undefined;
      const { returnCode } = (isReply(body) ? body : {}) as { returnCode?: number };
      if (returnCode === ReturnCode.ACCESS_REFUSED) void askForUserAgain();
    }),
    catchError((error: HttpErrorResponse) => {
      if (error.status === 401) void askForUserAgain();
      return of(new HttpResponse({ status: 200, url: request.url, body: error.message }));
    }),
  );
};

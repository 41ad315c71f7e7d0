import { HttpResponse, type HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, from, of, switchMap, tap, throwError, type Observable } from 'rxjs';
import { UtilityService } from '../feedback/utility.service';
import { AuthService } from '../session/auth.service';
import { ReturnCode } from '../constants/return-codes';
import { isObject, isSessionOver } from './outcome';

/**
 * Informs the help-desk agent that the caller's MFA session has expired. The caller is the user
 * that the agent helps. Shows only one dialog, even if several requests fail.
 */
@Service()
export class HelpDeskExpiry {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  private readonly utility = inject(UtilityService);

  /** Whether the dialog is open. Pages then show no other message about failed requests. */
  isOnScreen = false;
  private dialogClosed?: Promise<void>;

  askForUserAgain() {
    if (this.auth.loggedIn() && !this.isOnScreen) this.dialogClosed = this.showExpiryDialog();
  }

  /**
   * While the dialog about the expired MFA session is open, delays the error of a request until the
   * help-desk agent has closed the dialog. If the agent then leaves the page, they don't see the
   * error.
   */
  readonly delayFailure = <Value>(load: Observable<Value>) =>
    load.pipe(
      catchError((error: unknown) => {
        const failure = throwError(() => error);
        return this.isOnScreen && this.dialogClosed
          ? from(this.dialogClosed).pipe(switchMap(() => failure))
          : failure;
      }),
    );

  private async showExpiryDialog() {
    const [module, subModule] = this.router.url.split(/[/?#]/).filter(Boolean);
    this.isOnScreen = true;
    const answer = await this.utility
      .ask({
        type: 'error',
        header: 'Please Re-select the user to assist',
        message: 'The target user MFA session has expired, please re-select the user.',
        isForAnyPage: true,
      })
      .finally(() => (this.isOnScreen = false));
    const home = `/${module}/${subModule}`;
    const isHelping = `${this.router.url}/`.startsWith(`${home}/`);
    if (answer && isHelping) await this.router.navigateByUrl(`${home}/user-selector`);
  }
}

/**
 * Informs the help-desk agent if the MFA session of the caller has expired. The caller is the user
 * that the agent helps.
 *
 * If a help-desk request fails, its observable emits a response whose body is the error message. It
 * only throws an error if the agent's own session has ended.
 */
export const watchHelpDeskSession: HttpInterceptorFn = (request, next) => {
  const expiry = inject(HelpDeskExpiry);

  return next(request).pipe(
    tap((event) => {
      const body = event instanceof HttpResponse ? event.body : undefined;
      const { returnCode } = (isObject(body) ? body : {}) as { returnCode?: number };
      if (returnCode === ReturnCode.ACCESS_REFUSED) expiry.askForUserAgain();
    }),
    catchError((error: HttpErrorResponse) => {
      // The agent's own session has ended. Another dialog reports that.
      if (isSessionOver(error)) return throwError(() => error);
      if (error.status === 401) expiry.askForUserAgain();
      return of(new HttpResponse({ status: 200, url: request.url, body: error.message }));
    }),
  );
};

import type { HttpInterceptorFn } from '@angular/common/http';
import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';
import { from, switchMap } from 'rxjs';

/**
 * Detects that the session of a help-desk caller has expired. The code for this is loaded with the
 * first help-desk request, because few users work at the help desk.
 */
export const helpDeskSessionInterceptor: HttpInterceptorFn = (request, next) => {
  if (!request.url.includes('helpdesk') || request.url.includes('helpdesk/riskProfile')) {
    return next(request);
  }
  const injector = inject(EnvironmentInjector);
  return from(import('./help-desk-session')).pipe(
    switchMap(({ watchHelpDeskSession }) =>
      runInInjectionContext(injector, () => watchHelpDeskSession(request, next)),
    ),
  );
};

import type { HttpInterceptorFn } from '@angular/common/http';
import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';
import { from, switchMap } from 'rxjs';

/** Few people ever help others, so what watches their calls is loaded with the first of them. */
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

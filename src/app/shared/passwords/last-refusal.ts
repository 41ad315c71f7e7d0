import type { Router } from '@angular/router';

/**
 * Returns why the last password was refused, and what to do next. Returns an empty string unless the
 * user has just come from the results page. The text may contain HTML from the server.
 */
export function lastRefusal(router: Router) {
  return (router.lastSuccessfulNavigation()?.extras.info as string | undefined) ?? '';
}

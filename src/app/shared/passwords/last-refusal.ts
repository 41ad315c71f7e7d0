import type { Router } from '@angular/router';

/**
 * Returns why the last new password was refused, if the user has just come from its results. May
 * contain HTML from the server. Empty after a reload, and if the user returns to the page later.
 */
export function lastRefusal(router: Router) {
  return (router.lastSuccessfulNavigation()?.extras.info as string | undefined) ?? '';
}

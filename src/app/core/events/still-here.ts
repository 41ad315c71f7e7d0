import type { Router } from '@angular/router';

/** Another query or fragment is the same page. */
export const pageOf = (url: string) => url.split(/[?#]/)[0];

/**
 * An answer may come late, and whoever has gone elsewhere by then stays there. Call this when the work begins. The
 * function that it gives says later whether the person is on the same page, and not on the way to another one.
 */
export function stillHere(router: Router) {
  const page = pageOf(router.url);
  return () => pageOf(router.url) === page && !router.currentNavigation();
}

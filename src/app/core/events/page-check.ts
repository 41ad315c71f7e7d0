import { NavigationEnd, type Router } from '@angular/router';

/** Another query or fragment is the same page. */
export const pathWithoutQuery = (url: string) => url.split(/[?#]/)[0];

/**
 * An answer may come late, and whoever has gone elsewhere by then stays there. Call this when the work begins. The
 * function that it gives says later whether the person has stayed on the page, and isn't on the way to another one.
 * Whoever has come back to it may have done so for somebody else.
 */
export function createPageCheck(router: Router) {
  const page = pathWithoutQuery(router.url);
  let hasLeft = false;
  const journey = router.events.subscribe((event) => {
    if (!(event instanceof NavigationEnd) || pathWithoutQuery(event.urlAfterRedirects) === page)
      return;
    hasLeft = true;
    journey.unsubscribe();
  });
  return () => !hasLeft && !router.currentNavigation();
}

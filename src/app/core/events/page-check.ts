import { NavigationEnd, type Router } from '@angular/router';

/** Removes the query and the fragment of a URL, because they don't identify the page. */
export const pathWithoutQuery = (url: string) => url.split(/[?#]/)[0];

/**
 * Returns a function that checks whether the user has stayed on the current page since this call.
 * When a late response arrives, call it before you open another page. It also returns false while
 * another page is opening.
 *
 * If the user has left the page and returned, the function returns false, because the user may now
 * be working on another record.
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

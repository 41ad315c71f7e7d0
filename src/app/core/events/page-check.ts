import { NavigationEnd, type Router } from '@angular/router';

/** Removes the query and the fragment of a URL, because they don't identify the page. */
export const pathWithoutQuery = (url: string) => url.split(/[?#]/)[0];

/**
 * Returns a function that checks whether the user has stayed on the current page since this call.
 * Use it before a late response opens another page.
 *
 * A user who has left and returned may now be working on another record, so they still count as
 * having left.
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

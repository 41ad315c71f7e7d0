import type { Router } from '@angular/router';

/** Back to the page before this one. Somebody who opened this one by its address has none. */
export function goToPreviousPage(router: Router, otherwise: string) {
  // eslint-disable-next-line passgate/lowest-systems -- without it, the history's length decides
  const hasPrevious = window.navigation?.canGoBack ?? history.length > 1;
  if (hasPrevious) history.back();
  else void router.navigateByUrl(otherwise);
}

/** The step back for the end of work that begins now. Whoever has left the page by then stays where they are. */
export function stepBackLater(router: Router, otherwise: string) {
  const { href } = location;
  return () => location.href === href && goToPreviousPage(router, otherwise);
}

import type { Router } from '@angular/router';
import { hasStepBack, stepBack } from '../../core/events/history-steps';
import { stillHere } from '../../core/events/still-here';

/** Back to the page before this one. Somebody who opened this one by its address, or by a link from elsewhere, has none. */
export function goToPreviousPage(router: Router, otherwise: string) {
  if (hasStepBack()) stepBack();
  else void router.navigateByUrl(otherwise);
}

/** The step back for the end of work that begins now. Whoever has left the page by then stays where they are. */
export function stepBackLater(router: Router, otherwise: string) {
  const isHere = stillHere(router);
  return () => isHere() && goToPreviousPage(router, otherwise);
}

import type { Router } from '@angular/router';
import { canGoBack, stepBack } from '../../core/events/history-steps';

/** Back to the page before this one. Somebody who opened this one by its address, or by a link from elsewhere, has none. */
export function goToPreviousPage(router: Router, otherwise: string) {
  if (canGoBack()) stepBack();
  else void router.navigateByUrl(otherwise);
}

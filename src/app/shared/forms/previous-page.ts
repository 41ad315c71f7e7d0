import type { Router } from '@angular/router';
import { canGoBack, goBack } from '../../core/events/history-steps';

/** Back to the page before this one. Somebody who opened this one by its address, or by a link from elsewhere, has none. */
export function goToPreviousPage(router: Router, otherwise: string) {
  if (canGoBack()) goBack();
  else void router.navigateByUrl(otherwise);
}

import type { Router } from '@angular/router';
import { canGoBack, goBack } from '../../core/events/history-steps';

/**
 * Returns to the previous page. If there is none, because the user opened this page by its address
 * or by an external link, opens `otherwise`.
 */
export function goToPreviousPage(router: Router, otherwise: string) {
  if (canGoBack()) goBack();
  else void router.navigateByUrl(otherwise);
}

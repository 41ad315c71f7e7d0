import { tap } from 'rxjs';
import { showError } from '../../core/feedback/show-error';
import type { UtilityService } from '../../core/feedback/utility.service';
import { Refusal } from '../../core/http/outcome';

/**
 * Shows a dialog if loading a list fails. Use it at the end of the list's `load`. If `showsRefusal`
 * is false and the server has refused the request, only the list itself shows the message.
 */
export function showListError<Page>(utility: UtilityService, showsRefusal = true) {
  return tap<Page>({
    error: (error) => {
      if (showsRefusal || !(error instanceof Refusal)) showError(utility, error);
    },
  });
}

import { tap } from 'rxjs';
import { showError } from '../../core/feedback/show-error';
import type { UtilityService } from '../../core/feedback/utility.service';
import { Refusal } from '../../core/http/outcome';

/**
 * Shows a dialog if loading a list fails. Use it at the end of the list's `load`. If `showsRefusal`
 * is false, there is no dialog for requests that the server has refused, because the list itself
 * shows the server's message.
 */
export function showListError<Page>(utility: UtilityService, showsRefusal = true) {
  return tap<Page>({
    error: (error) => {
      if (showsRefusal || !(error instanceof Refusal)) showError(utility, error);
    },
  });
}

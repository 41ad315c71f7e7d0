import { tap } from 'rxjs';
import { showError } from '../../core/feedback/show-error';
import type { UtilityService } from '../../core/feedback/utility.service';
import { Refusal } from '../../core/http/outcome';

/** For the end of a list's `load`. Without `tellsRefusal`, a refusal is only displayed in place of the list. */
export function showListError<Page>(utility: UtilityService, tellsRefusal = true) {
  return tap<Page>({
    error: (error) => {
      if (tellsRefusal || !(error instanceof Refusal)) showError(utility, error);
    },
  });
}

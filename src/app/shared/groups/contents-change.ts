import { inject } from '@angular/core';
import { filter } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { whileOnScreen } from '../../core/events/on-screen';

/** How long the directory takes to list owners who were just added, and to drop those who were removed. */
export const SETTLING = 2000;

/**
 * For pages that show who and what is in a group: whoever has gone back to one while a change was being saved would
 * read of its success beside the list of before. Call it while the page is being constructed.
 */
export function onContentsChange(groupId: () => string | undefined, reload: () => void) {
  const { contentsChanged } = inject(GssService);
  whileOnScreen(() => contentsChanged.pipe(filter((id) => id === groupId())).subscribe(reload));
}

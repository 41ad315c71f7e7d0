import { inject } from '@angular/core';
import { filter } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { whileOnScreen } from '../../core/events/on-screen';

/**
 * Calls `reload` when the owners, members or nested groups of the group have changed. Users may
 * open the page while such a change is still being saved. Without a reload, the page would then
 * show the old list next to the success message. Call this function while the page is being
 * constructed.
 */
export function onContentsChange(groupId: () => string | undefined, reload: () => void) {
  const { contentsChanged } = inject(GssService);
  whileOnScreen(() => contentsChanged.pipe(filter((id) => id === groupId())).subscribe(reload));
}

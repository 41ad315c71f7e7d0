import { inject } from '@angular/core';
import { filter } from 'rxjs';
import { GssService } from '../../core/api/groups/gss.service';
import { whileOnScreen } from '../../core/events/on-screen';

/** Milliseconds until the directory lists newly added owners and omits removed ones. */
export const DIRECTORY_DELAY = 2000;

/**
 * Calls `reload` when the owners, members or nested groups of the group have changed. Otherwise, a
 * user who goes back while a change is being saved would see the old list next to the success
 * message. Call this function while the page is being constructed.
 */
export function onContentsChange(groupId: () => string | undefined, reload: () => void) {
  const { contentsChanged } = inject(GssService);
  whileOnScreen(() => contentsChanged.pipe(filter((id) => id === groupId())).subscribe(reload));
}

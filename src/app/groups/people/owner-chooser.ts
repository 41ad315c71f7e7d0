import { inject } from '@angular/core';
import type { UserRow } from '../../core/api/users/user-record';
import { preload } from '../../core/events/preload';
import { DialogService } from '../../core/feedback/dialog.service';

const load = () => import('./gss-owner.modal').then((m) => m.GssOwnerModal);

/**
 * Returns a function that asks the user for a new primary owner. Call `primaryOwnerDialog` while
 * the page is being constructed.
 */
export function primaryOwnerDialog() {
  const dialogs = inject(DialogService);
  preload(load);
  return (selectedOwners: UserRow[]) =>
    dialogs.ask<UserRow>('Group Owners', load, { selectedOwners });
}

import type { UserActionRequest } from '../core/api/users/account-actions';
import { handOver } from '../core/storage/hand-over';
import { StorageKeys } from '../core/vocabulary/storage-keys';
import { addressOf, entryOfRoute } from './flow-addresses';

/** Whom the action is for, and what has been chosen for it so far. */
export const lifecycleTarget = handOver<UserActionRequest>(StorageKeys.TARGET_LCM_USER, {
  backTo: (route) => {
    const entry = entryOfRoute(route);
    return entry ? addressOf(entry, 'userselection') : '/mainmenu';
  },
});

import type { UserActionRequest } from '../core/api/users/account-actions';
import { personKey } from '../core/session/access-token';
import { storedRecord } from '../core/storage/stored-record';
import type { MenuEntry } from '../core/constants/menu-items';
import { StorageKeys } from '../core/constants/storage-keys';
import { lifecycleUrl, entryOfRoute } from './flow-addresses';

/**
 * Stored record with the user that an action applies to, and the options selected so far. Each page
 * of the action passes it to the next one.
 */
export const lifecycleTarget = storedRecord<UserActionRequest>(StorageKeys.TARGET_LCM_USER, {
  backTo: (route) => {
    const entry = entryOfRoute(route);
    return entry ? lifecycleUrl(entry, 'userselection') : '/mainmenu';
  },
  pickedAt: (target) => target.pickedAt,
});

/**
 * Returns the key under which `savedDraft` stores the input for an action. The key contains the
 * time of the selection, so that selecting a user always starts a new draft.
 */
export function lifecycleDraftKey({ subModule }: MenuEntry, target: UserActionRequest | undefined) {
  if (!target) return undefined;
  const { domain, userId, pickedAt } = target;
  return ['lcm', subModule, personKey(domain, userId), pickedAt].join('/');
}

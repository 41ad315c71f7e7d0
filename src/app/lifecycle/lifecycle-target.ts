import type { UserActionRequest } from '../core/api/users/account-actions';
import { personKey } from '../core/session/access-token';
import { storedRecord } from '../core/storage/stored-record';
import type { MenuEntry } from '../core/constants/menu-items';
import { StorageKeys } from '../core/constants/storage-keys';
import { lifecycleUrl, entryOfRoute } from './flow-addresses';

/** Whom the action is for, and what has been chosen for it so far. */
export const lifecycleTarget = storedRecord<UserActionRequest>(StorageKeys.TARGET_LCM_USER, {
  backTo: (route) => {
    const entry = entryOfRoute(route);
    return entry ? lifecycleUrl(entry, 'userselection') : '/mainmenu';
  },
  pickedAt: (target) => target.pickedAt,
});

/** What `savedDraft` keeps the choices of an action under: they begin anew whenever its person is picked. */
export function lifecycleDraftKey({ subModule }: MenuEntry, target: UserActionRequest | undefined) {
  if (!target) return undefined;
  const { domain, userId, pickedAt } = target;
  return ['lcm', subModule, personKey(domain, userId), pickedAt].join('/');
}

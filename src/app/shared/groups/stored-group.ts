import type { ActivatedRouteSnapshot } from '@angular/router';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import type { GssService } from '../../core/api/groups/gss.service';
import type { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';

/** URL of the list of groups. Pages for a single group open it if they have no group to show. */
export const GROUP_LIST = '/gss/groups';
/** Used in place of a group ID in URLs such as "groups/menu". */
const NO_ID = 'menu';

function readStoredGroup(storage: StorageService, key: string) {
  const group = storage.localGet<Partial<ManagedGroup>>(key);
  return group?.id === undefined ? undefined : (group as ManagedGroup);
}

export const nestedGroup = (storage: StorageService) =>
  readStoredGroup(storage, StorageKeys.SELECTED_NESTED_GROUP);

/**
 * Returns the group that a page shows. If the URL contains a group ID, finds that group in the
 * stored records or in the loaded list. URLs such as "groups/menu" contain no ID, and show the
 * group that was stored last.
 */
export function groupShown(
  gss: GssService,
  storage: StorageService,
  { paramMap, queryParamMap }: ActivatedRouteSnapshot,
) {
  const last = readStoredGroup(storage, StorageKeys.SELECTED_GROUP);
  const nested = nestedGroup(storage);
  const id = paramMap.get('id') ?? NO_ID;
  if (id === NO_ID) {
    return queryParamMap.get('nested') === 'true' ? nested : (gss.selectedGroup ?? last);
  }
  const listed = gss.groupListData?.groupList ?? [];
  return [gss.selectedGroup, nested, last, ...listed].find((group) => String(group?.id) === id);
}

/**
 * Updates only the stored records of a group, not the lists. If `changed` is undefined, deletes the
 * stored records.
 */
export function updateStoredGroup(
  gss: GssService,
  storage: StorageService,
  id: string,
  changed?: ManagedGroup,
) {
  gss.selectedGroup = changed;
  for (const key of [StorageKeys.SELECTED_NESTED_GROUP, StorageKeys.SELECTED_GROUP]) {
    if (readStoredGroup(storage, key)?.id !== id) continue;
    if (changed) storage.localSet(key, changed);
    else storage.localRemove(key);
  }
}

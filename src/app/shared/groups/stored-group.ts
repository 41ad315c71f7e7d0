import type { ActivatedRouteSnapshot } from '@angular/router';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import type { GssService } from '../../core/api/groups/gss.service';
import type { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';

/** Where people go who come without a group. */
export const GROUP_LIST = '/gss/groups';
/** Stands in an address in place of a group's id. */
const NAMELESS = 'menu';

function stored(storage: StorageService, key: string) {
  const group = storage.localGet<Partial<ManagedGroup>>(key);
  return group?.id === undefined ? undefined : (group as ManagedGroup);
}

export const nestedGroup = (storage: StorageService) =>
  stored(storage, StorageKeys.SELECTED_NESTED_GROUP);

/**
 * The group that a page shows: the one that its address names, from a page before or from the list. An address such as
 * "groups/menu" names none, and shows what was handed over last.
 */
export function groupShown(
  gss: GssService,
  storage: StorageService,
  { paramMap, queryParamMap }: ActivatedRouteSnapshot,
) {
  const last = stored(storage, StorageKeys.SELECTED_GROUP);
  const nested = nestedGroup(storage);
  const id = paramMap.get('id') ?? NAMELESS;
  if (id === NAMELESS) {
    return queryParamMap.get('nested') === 'true' ? nested : (gss.selectedGroup ?? last);
  }
  const listed = gss.groupListData?.groupList ?? [];
  return [gss.selectedGroup, nested, last, ...listed].find((group) => String(group?.id) === id);
}

/** Renews a group wherever pages keep it. Without `changed` it was deleted. */
export function replaceGroup(
  gss: GssService,
  storage: StorageService,
  id: string,
  changed?: ManagedGroup,
) {
  if (changed) gss.changeListed(id, changed);
  updateStoredGroup(gss, storage, id, changed);
}

/** For a group that is only opened: another tab may know a newer record of it. */
export function updateStoredGroup(
  gss: GssService,
  storage: StorageService,
  id: string,
  changed?: ManagedGroup,
) {
  gss.selectedGroup = changed;
  for (const key of [StorageKeys.SELECTED_NESTED_GROUP, StorageKeys.SELECTED_GROUP]) {
    if (stored(storage, key)?.id !== id) continue;
    if (changed) storage.localSet(key, changed);
    else storage.localRemove(key);
  }
}

import type { ActivatedRouteSnapshot } from '@angular/router';
import type { ManagedGroup } from '../../core/api/groups/group-record';
import type { GssService } from '../../core/api/groups/gss.service';
import type { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/vocabulary/storage-keys';

/** Where people go who come without a group. */
export const GROUP_LIST = '/gss/groups';

function stored(storage: StorageService, key: string) {
  const group = storage.localGet<Partial<ManagedGroup>>(key);
  return group?.id === undefined ? undefined : (group as ManagedGroup);
}

export const nestedGroup = (storage: StorageService) =>
  stored(storage, StorageKeys.SELECTED_NESTED_GROUP);

/** Of the groups that pages have handed over, the one with this id. */
export function groupNamed(gss: GssService, storage: StorageService, id: string | null) {
  return [
    gss.selectedGroup,
    nestedGroup(storage),
    stored(storage, StorageKeys.SELECTED_GROUP),
  ].find((group) => group && String(group.id) === id);
}

/**
 * The group that a page shows: the one that its address names, else the one handed over last. On the way back from
 * a nested group, the last one is still the nested one, so the address comes first.
 */
export function groupShown(
  gss: GssService,
  storage: StorageService,
  { paramMap, queryParamMap }: ActivatedRouteSnapshot,
) {
  if (queryParamMap.get('nested') === 'true') return nestedGroup(storage);
  return (
    groupNamed(gss, storage, paramMap.get('id')) ??
    gss.selectedGroup ??
    stored(storage, StorageKeys.SELECTED_GROUP)
  );
}

/** Renews a group wherever pages keep it. Without `changed` it was deleted. */
export function replaceGroup(
  gss: GssService,
  storage: StorageService,
  id: string,
  changed?: ManagedGroup,
) {
  gss.selectedGroup = changed;
  if (changed) gss.changeListed(id, changed);
  for (const key of [StorageKeys.SELECTED_NESTED_GROUP, StorageKeys.SELECTED_GROUP]) {
    if (stored(storage, key)?.id !== id) continue;
    if (changed) storage.localSet(key, changed);
    else storage.localRemove(key);
  }
}

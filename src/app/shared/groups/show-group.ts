import type { GroupRecord } from '../../core/api/groups/group-record';
import type { DialogService } from '../../core/feedback/dialog.service';
import type { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';

/** Opens the page of a managed group as a read-only dialog, on top of the page of a request. */
export function showGroup(dialogs: DialogService, storage: StorageService, group: GroupRecord) {
  storage.localSet(StorageKeys.SELECTED_NESTED_GROUP, group);
  return dialogs.open(
    group.name,
    () => import('./detail/group-detail.page').then((m) => m.GroupDetailPage),
    { fromPage: 'approver' },
    { animated: false, cssClass: ['modal-fullscreen', 'transparentBackground'] },
  );
}

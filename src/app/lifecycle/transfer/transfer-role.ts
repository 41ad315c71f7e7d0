import type { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';

export interface TransferRole {
  /** 0 names no role. */
  id: number;
  displayName: string;
  /** May hold markup. */
  description: string;
}

/** The role that was chosen for the person in hand. */
export function storedRole(storage: StorageService) {
  const role = storage.localGet<TransferRole>(StorageKeys.TRANFER_USER_SELECTED_ROLE);
  return Number(role?.id) ? role : undefined;
}

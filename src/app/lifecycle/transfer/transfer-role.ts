import type { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';

export interface TransferRole {
  /** 0 means that there is no role. */
  id: number;
  displayName: string;
  /** May contain HTML. */
  description: string;
}

/** Returns the role that was selected for the user who is being transferred, or undefined. */
export function storedRole(storage: StorageService) {
  const role = storage.localGet<TransferRole>(StorageKeys.TRANFER_USER_SELECTED_ROLE);
  return Number(role?.id) ? role : undefined;
}

import type { StorageService } from '../../core/storage/storage.service';
import { StorageKeys } from '../../core/constants/storage-keys';

export interface TransferRole {
  /** 0 means that there is no role. */
  id: number;
  displayName: string;
  /** May contain HTML. */
  description: string;
}

/** Returns the new role that was selected for the user to transfer, or undefined. */
export function storedRole(storage: StorageService) {
  const role = storage.localGet<TransferRole>(StorageKeys.TRANFER_USER_SELECTED_ROLE);
  return Number(role?.id) ? role : undefined;
}

import { storageFor, StorageService } from '../storage/storage.service';

/**
 * Clears the device's storage, then stores the given values where the application looks for them.
 */
export function resetStorage(stored: Record<string, string> = {}) {
  new StorageService().localClear();
  for (const [key, value] of Object.entries(stored)) storageFor(key).setItem(key, value);
}

import { storageFor, StorageService } from '../storage/storage.service';

/** Leaves nothing on the device but these, each where the application looks for it. */
export function keepOnly(stored: Record<string, string> = {}) {
  new StorageService().localClear();
  for (const [key, value] of Object.entries(stored)) storageFor(key).setItem(key, value);
}

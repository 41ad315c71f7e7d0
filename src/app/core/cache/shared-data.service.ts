import { inject, Service, signal } from '@angular/core';
import { StorageService } from '../storage/storage.service';
import { StorageKeys } from '../constants/storage-keys';

/** What the whole application shares: how it looks, and how the modules' caches are emptied. */
@Service()
export class SharedDataService {
  private readonly storage = inject(StorageService);
  private readonly caches = new Set<() => void>();
  private readonly stale = new Set<() => void>();

  readonly textSize = signal<string | undefined>(undefined);
  readonly prefDarkMode = signal<string | undefined>('');
  readonly isDarkMode = signal(false);
  /** Schemes of phone applications that the portal may open. */
  readonly allowedSchemes = ['boxopendirect'];

  /** A client that keeps what it has read names here how to drop it. So the shell needn't load every client. */
  onClear(clear: () => void) {
    this.caches.add(clear);
  }

  /** Drops what the modules' clients have kept. */
  clearUserData() {
    for (const clear of this.caches) clear();
  }

  /** A client whose data may have grown old when the person comes back to the main menu says here what then. */
  onMainMenu(refresh: () => void) {
    this.stale.add(refresh);
  }

  enterMainMenu() {
    for (const refresh of this.stale) refresh();
  }

  setFlag(value: unknown) {
    this.storage.localSet(StorageKeys.FLAG, JSON.stringify(value));
  }

  setPortalViewOption(value: unknown) {
    this.storage.localSet(StorageKeys.PORTAL_VIEW_OPTIONS, JSON.stringify(value));
  }

  setAddAppOptions(value: unknown) {
    this.storage.localSet(StorageKeys.ADD_APP_OPTIONS, JSON.stringify(value));
  }
}

import { inject, Service, signal } from '@angular/core';
import { StorageService } from '../storage/storage.service';
import { StorageKeys } from '../constants/storage-keys';

/** State that all modules share: display settings, and functions that clear the modules' caches. */
@Service()
export class SharedDataService {
  private readonly storage = inject(StorageService);
  private readonly caches = new Set<() => void>();
  private readonly mainMenuCallbacks = new Set<() => void>();

  readonly textSize = signal<string | undefined>(undefined);
  readonly prefDarkMode = signal<string | undefined>('');
  readonly isDarkMode = signal(false);
  /** URL schemes of phone apps that a page in the in-app browser may open. */
  readonly allowedSchemes = ['boxopendirect'];

  /**
   * Registers a function that clears the cached data of a module. `clearUserData` calls all these
   * functions, so the shell doesn't need to load the modules.
   */
  onClear(clear: () => void) {
    this.caches.add(clear);
  }

  clearUserData() {
    for (const clear of this.caches) clear();
  }

  /**
   * Registers a function that runs when the user returns to the main menu. Use it to clear data
   * that may be outdated when the user next opens the page that shows it.
   */
  onMainMenu(refresh: () => void) {
    this.mainMenuCallbacks.add(refresh);
  }

  /**
   * Clears the cached data of the modules that have registered with `onMainMenu`. Called when the
   * main menu opens.
   */
  clearModuleCaches() {
    for (const refresh of this.mainMenuCallbacks) refresh();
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

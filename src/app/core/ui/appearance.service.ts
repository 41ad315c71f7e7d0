import { effect, inject, Service } from '@angular/core';
import { PhoneShell } from '../device/phone-shell';
import { SharedDataService } from '../cache/shared-data.service';
import { StorageService } from '../storage/storage.service';
import { StorageKeys } from '../constants/storage-keys';

/**
 * Applies the color scheme and text size that the user has selected. By default, they follow the
 * device.
 */
@Service()
export class Appearance {
  private readonly data = inject(SharedDataService);
  private readonly phone = inject(PhoneShell);
  private readonly storage = inject(StorageService);
  private readonly system = matchMedia('(prefers-color-scheme: dark)');

  constructor() {
    this.data.prefDarkMode.set(this.storedPreference());
    this.data.textSize.set(this.storage.localGet(StorageKeys.TEXT_SIZE, false));
    this.apply(this.data.prefDarkMode());
    this.system.addEventListener('change', ({ matches }) => {
      if (isSystem(this.storedPreference())) this.setDark(matches);
    });

    effect(() => this.apply(this.data.prefDarkMode()));
    effect(() => {
      if (this.data.isDarkMode()) document.body.dataset['theme'] = 'dark';
      else delete document.body.dataset['theme'];
    });
    effect((onCleanup) => {
      const size = /^(100|110|125|150)%?$/.exec(this.data.textSize() ?? '');
      if (!size) return;
      const name = `enlarged-${size[1]}`;
      document.body.classList.add(name);
      onCleanup(() => document.body.classList.remove(name));
    });
  }

  private storedPreference() {
    return this.storage.localGet(StorageKeys.IS_DARK_MODE, false);
  }

  private apply(preference: string | undefined) {
    if (!isSystem(preference)) this.setDark(preference === 'true');
    // On Android, the application can't read the current color scheme of the device, but is
    // notified when the scheme changes. Until then, the application keeps its current colors.
    else if (this.phone.system !== 'android') this.setDark(this.system.matches);
  }

  private setDark(isDark: boolean) {
    this.data.isDarkMode.set(isDark);
    void this.phone.setStatusBarStyle(isDark ? 'dark' : 'light');
  }
}

function isSystem(preference: string | undefined) {
  return preference !== 'true' && preference !== 'false';
}

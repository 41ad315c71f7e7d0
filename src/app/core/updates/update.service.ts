import { inject, Service } from '@angular/core';
import { PhoneShell } from '../device/phone-shell';
import { ToastService } from '../feedback/toast.service';
import { StorageService } from '../storage/storage.service';
import { StorageKeys } from '../constants/storage-keys';
import { UpdateSource } from './update-source';

/** How often a newer build is looked for. */
const PAUSE = 180_000;

/** Offers newer builds of the application. */
@Service()
export class UpdateService {
  private readonly source = inject(UpdateSource);
  private readonly storage = inject(StorageService);
  private readonly toasts = inject(ToastService);
  private isAsking = false;

  constructor() {
    setInterval(() => void this.performManualUpdate(), PAUSE);
    if (inject(PhoneShell).isPhone) this.source.onReady(() => void this.promptUser());
  }

  /** In a browser, who dismisses one is not asked again until the next start. */
  checkForUpdates() {
    this.source.onReady(() => {
      if (this.storage.localGet<boolean>(StorageKeys.SHOW_UPDATE) !== false) void this.promptUser();
    });
  }

  async performManualUpdate() {
    // Without a network, say. The next time comes soon.
    await this.source.check().catch(() => undefined);
  }

  async promptUser() {
    if (this.isAsking) return;
    this.isAsking = true;
    const toast = await this.toasts.present('Update available!', [
      {
        text: 'Dismiss',
        side: 'start',
        role: 'cancel',
        handler: () => this.storage.localSet(StorageKeys.SHOW_UPDATE, false),
      },
      { text: 'Update', handler: () => void this.source.activate().catch(() => undefined) },
    ]);
    await toast.onDidDismiss();
    this.isAsking = false;
  }
}

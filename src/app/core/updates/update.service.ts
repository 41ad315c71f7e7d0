import { inject, Service } from '@angular/core';
import { PhoneShell } from '../device/phone-shell';
import { ToastService } from '../feedback/toast.service';
import { StorageService } from '../storage/storage.service';
import { StorageKeys } from '../constants/storage-keys';
import { UpdateSource } from './update-source';

/** Time in ms between two checks for a new version. */
const CHECK_INTERVAL = 180_000;

/** Offers new versions of the application to the user. */
@Service()
export class UpdateService {
  private readonly source = inject(UpdateSource);
  private readonly storage = inject(StorageService);
  private readonly toasts = inject(ToastService);
  private isAsking = false;

  constructor() {
    setInterval(() => void this.performManualUpdate(), CHECK_INTERVAL);
    if (inject(PhoneShell).isPhone) this.source.onReady(() => void this.promptUser());
  }

  /**
   * Asks the user to update when a new version is available. In a browser, users who dismiss the
   * message aren't asked again until the application restarts.
   */
  checkForUpdates() {
    this.source.onReady(() => {
      if (this.storage.localGet<boolean>(StorageKeys.SHOW_UPDATE) !== false) void this.promptUser();
    });
  }

  async performManualUpdate() {
    // The check may fail, for example without a network. The next check follows soon.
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

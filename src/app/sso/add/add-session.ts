import { inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { createPageCheck } from '../../core/events/page-check';
import { shortenList } from '../../core/formats/shorten-list';
import { DialogService } from '../../core/feedback/dialog.service';
import { LoadingService } from '../../core/feedback/loading.service';
import { UtilityService } from '../../core/feedback/utility.service';
import type { CatalogueEntry } from '../sso-app';
import { SsoAppsService } from '../sso-apps.service';
import { SsoService } from '../sso.service';
import { SsoAppAddService } from './sso-app-add.service';

export const loadDuplicateDialog = () =>
  import('./duplicate-name.modal').then((m) => m.DuplicateNameModal);

const nameKey = (name: string | undefined) => (name ?? '').trim().toLowerCase();

/**
 * What the page does after adding applications: it stays open, returns to the dashboard, or returns
 * and shows a success message.
 */
export type AddResult = 'stay' | 'return' | 'congratulate';

/**
 * Manages the selected catalog entries, and adds them to the user's applications. Entries are
 * unselected when they have been added, or when the user decides not to add them a second time.
 */
@Injectable()
export class AddSession {
  private readonly addService = inject(SsoAppAddService);
  private readonly dialogs = inject(DialogService);
  private readonly loading = inject(LoadingService);
  private readonly router = inject(Router);
  private readonly sso = inject(SsoService);
  private readonly ssoAppsService = inject(SsoAppsService);
  private readonly utility = inject(UtilityService);

  readonly selectedAddApps = signal<readonly CatalogueEntry[]>([]);
  /**
   * Access keys of the entries that the user has added since the catalog was loaded. Entries that
   * the user already had, and has added again under another name, aren't included.
   */
  private readonly addedKeys = signal<readonly string[]>([]);

  reset() {
    this.selectedAddApps.set([]);
    this.addedKeys.set([]);
  }

  isSelected({ AccessKey }: CatalogueEntry) {
    return this.selectedAddApps().some((each) => each.AccessKey === AccessKey);
  }

  isInstalled(entry: CatalogueEntry) {
    return !!entry.AlreadyInstalled || this.addedKeys().includes(entry.AccessKey);
  }

  /** Toggles the selection of an entry. */
  getAddAppCheckData(entry: CatalogueEntry) {
    if (this.isSelected(entry)) this.unselect(entry);
    else this.selectedAddApps.update((selected) => [...selected, entry]);
  }

  /**
   * Adds all new applications in one request. For each application that the user already has, asks
   * for another name and adds it under that name.
   */
  async addSelectedApplications(): Promise<AddResult> {
    const session = this.ssoAppsService.untilLogout();
    const isStillOnPage = createPageCheck(this.router);
    const selectedEntries = this.selectedAddApps();
    const names = await this.loadAppNames();
    const needsName = (entry: CatalogueEntry) =>
      this.isInstalled(entry) || names.has(nameKey(entry.Name));
    const installedApps = selectedEntries.filter(needsName);
    const newApps = selectedEntries.filter((entry) => !needsName(entry));
    if (newApps.length) {
      await this.add(newApps);
      this.addedKeys.update((keys) => [...keys, ...newApps.map(({ AccessKey }) => AccessKey)]);
    }

    let result: AddResult = installedApps.length ? 'stay' : 'return';
    for (const entry of installedApps) {
      // If the user has left the page, report the remaining applications instead of asking for
      // their names.
      if (!isStillOnPage()) {
        const skippedNames = installedApps
          .slice(installedApps.indexOf(entry))
          .map(({ Name }) => Name);
        const message = `You already have ${shortenList(skippedNames)}, so no copy was added. To add one, go back and give it a new name.`;
        void this.utility.displayErrorAlert(message, undefined, true);
        break;
      }
      const name = await this.presentModal(entry);
      session.throwIfAborted();
      if (name === undefined) {
        this.unselect(entry);
        if (newApps.length) result = 'congratulate';
      } else if (nameKey(name) === nameKey(entry.Name) || names.has(nameKey(name))) {
        await this.utility.displayErrorAlert('Choose a different name for your duplicated app.');
        return 'stay';
      } else {
        await this.saveInstalledAppllication(entry, name);
        names.add(nameKey(name));
        if (entry !== installedApps.at(-1)) result = 'congratulate';
        else if (result === 'stay') result = 'return';
      }
    }
    return result;
  }

  private async loadAppNames() {
    // This request doesn't show the loading overlay by itself.
    const apps = await this.loading.showLoaderDuring(() =>
      firstValueFrom(this.sso.getPortalData()),
    );
    return new Set(apps.map(({ Name }) => nameKey(Name)));
  }

  private presentModal({ Name }: CatalogueEntry) {
    return this.dialogs.ask<string>(
      'Duplicate Application Name',
      loadDuplicateDialog,
      { name: Name },
      { cssClass: ['dialog', 'roomy'] },
    );
  }

  /** Adds a second copy of an application under another name. */
  private saveInstalledAppllication(entry: CatalogueEntry, Name: string) {
    return this.add([{ ...entry, Name }]);
  }

  private async add(entries: readonly CatalogueEntry[]) {
    const appList = entries.map(({ AccessKey, Name }) => ({ DataKey: AccessKey, AppName: Name }));
    await firstValueFrom(this.addService.addPersonalApps(appList));
    for (const entry of entries) this.unselect(entry);
    this.ssoAppsService.OnAppsUpdated();
  }

  private unselect({ AccessKey }: CatalogueEntry) {
    this.selectedAddApps.update((selected) =>
      selected.filter((each) => each.AccessKey !== AccessKey),
    );
  }
}

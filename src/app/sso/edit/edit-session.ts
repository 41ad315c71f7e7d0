import { computed, inject, Injectable, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { AppId, SsoApp } from '../sso-app';
import { SsoService } from '../sso.service';
import { compileTags, type TagChanges } from '../tags';
import { AppCredentials } from './app-credentials';
import type { EditMode, SendingMode } from './edit-modes';
import { SsoEditService } from './sso-edit.service';

/** Result of saving several applications, after all requests have finished. */
export interface SaveResult {
  changed: number;
  failures: unknown[];
}

type SelectedApp = Pick<SsoApp, 'Id' | 'AutoSignOnEnabled' | 'ShowCostEnabled' | 'Hidden'>;

/** Manages the edit page: the selected applications, the active tab, and saving the changes. */
@Injectable()
export class EditSession {
  private readonly accounts = inject(AppCredentials);
  private readonly edits = inject(SsoEditService);
  private readonly sso = inject(SsoService);

  readonly portalData = signal<readonly SsoApp[]>([]);
  /** What the user is editing, as selected in the header of the page. */
  readonly headerSelected = signal<EditMode>('EditApplications');
  /** Whether the page shows only the form of a single application. */
  readonly isSingleApp = signal(false);
  /**
   * Selected applications, with their settings at the time of selection. To switch a setting, the
   * page sends the opposite of the value stored here, not of the current one. So a retry sends the
   * same value again, even if the server has saved the first request without responding.
   */
  private readonly selected = signal<readonly SelectedApp[]>([]);
  private readonly accountIds = signal<readonly AppId[]>([]);

  readonly selectedApps = computed(() =>
    this.selected().flatMap((chosen) =>
      this.appsById([chosen.Id]).map((app) => ({ ...app, ...chosen })),
    ),
  );
  readonly appsWithUnsavedCredentials = computed(() =>
    this.selectedApps().filter((app) => this.accounts.isChanged(app)),
  );
  /**
   * Applications listed on the "Account" tab. If the user unselects an application there, it stays
   * in the list.
   */
  readonly updateApps = computed(() => this.appsById(this.accountIds()));

  /**
   * Starts editing the user's applications. If `appId` is set, shows only the form of that
   * application.
   */
  startEditing(apps: readonly SsoApp[], appId = '') {
    this.clearCredentials();
    this.isSingleApp.set(!!appId);
    // Remove the password, because the list may contain a placeholder instead of the real one.
    this.portalData.set(apps.map((app) => ({ ...app, Password: '' })));
    this.select(apps.filter(({ Id }) => String(Id) === appId));
    this.headerSelected.set(this.defaultMode());
  }

  /**
   * Updates the applications with new data from the server. The selection and the active tab stay
   * the same.
   */
  renew(apps: readonly SsoApp[]) {
    const ids = new Set(this.selected().map(({ Id }) => Id));
    const records = apps.map((app) => ({ ...app, Password: '', checked: ids.has(app.Id) }));
    this.portalData.set(records);
    this.select(this.selectedApps());
  }

  clearCredentials() {
    this.accounts.clear();
  }

  /** Toggles the selection of an application. */
  getEditAppData(app: SsoApp) {
    const others = this.selectedApps().filter(({ Id }) => Id !== app.Id);
    this.select(app.checked ? others : [...others, app]);
  }

  /**
   * Activates a tab, or deactivates it if it is already active. Returns false if no application is
   * selected.
   *
   * Every tab except "Account" closes the form of a single application, because "Done" then applies
   * the tab's change and doesn't save the form. "Remove" unselects the applications that users
   * haven't added themselves, because these can't be removed.
   */
  choose(mode: EditMode) {
    if (mode === 'RemoveApplication')
      this.select(this.selectedApps().filter((app) => app.isPersonalApp));
    if (!this.selectedApps().length) return false;
    if (mode === 'UpdateAccount') this.listAccounts();
    else this.isSingleApp.set(false);
    const isModeEnded = mode === this.headerSelected() && mode !== 'AppTagApplications';
    this.headerSelected.set(isModeEnded ? this.defaultMode() : mode);
    return true;
  }

  /**
   * Saves the selected applications. If some of them fail, only these stay selected, so that a
   * retry skips the others.
   */
  async save(mode: SendingMode) {
    const saved = await saveEach(this.selectedApps(), (app) => this.saveOne(mode, app));
    if (saved.failed.length) {
      this.select(saved.failed);
      this.listAccounts();
    }
    return saved;
  }

  /**
   * Saves the changed tags. The server stores all tags of an application as one text. The current
   * tags are therefore loaded first, because another tab may have added some.
   */
  async saveTagChanges(changes: TagChanges) {
    const apps = this.selectedApps();
    const currentApps = new Map(
      (await firstValueFrom(this.sso.getPortalData())).map((app) => [app.Id, app]),
    );
    return saveEach(apps, async (app) => {
      const Tags = compileTags(currentApps.get(app.Id) ?? app, changes);
      await firstValueFrom(this.edits.updateInstanceTags({ ...app, Tags }));
      return this.change(app, { Tags });
    });
  }

  private async saveOne(mode: SendingMode, app: SsoApp) {
    switch (mode) {
      case 'UpdateAccount':
        return (await this.accounts.save(app)) && this.change(app, { CredentialsPopulated: true });
      case 'AutoSignOn':
        await firstValueFrom(this.edits.updateInstanceAutoSignOnAttribute(app));
        return this.change(app, { AutoSignOnEnabled: !app.AutoSignOnEnabled });
      case 'licenseManagement':
        await firstValueFrom(this.edits.updateInstanceShowCostAttribute(app));
        return this.change(app, { ShowCostEnabled: !app.ShowCostEnabled });
      case 'HideApplication':
        await firstValueFrom(this.edits.updateInstanceHiddenAttribute(app));
        return this.change(app, { Hidden: !app.Hidden });
      case 'RemoveApplication':
        await firstValueFrom(this.edits.removeInstance(app));
        this.portalData.update((apps) => apps.filter(({ Id }) => Id !== app.Id));
        return true;
    }
  }

  private change({ Id }: SsoApp, fields: Partial<SsoApp>) {
    this.portalData.update((apps) =>
      apps.map((app) => (app.Id === Id ? { ...app, ...fields } : app)),
    );
    return true;
  }

  private select(selected: readonly SsoApp[]) {
    const ids = selected.map(({ Id }) => Id);
    this.selected.set(
      selected.map(({ Id, AutoSignOnEnabled, ShowCostEnabled, Hidden }) => ({
        ...{ Id, AutoSignOnEnabled, ShowCostEnabled, Hidden },
      })),
    );
    this.portalData.update((apps) =>
      apps.map((app) =>
        !!app.checked === ids.includes(app.Id) ? app : { ...app, checked: !app.checked },
      ),
    );
    if (!selected.length) this.headerSelected.set(this.defaultMode());
  }

  /**
   * Determines which applications the "Account" tab lists. Users can't edit shared credentials, so
   * applications with shared credentials are listed only if no others are selected.
   */
  private listAccounts() {
    const appsWithOwnCredentials = this.selectedApps().filter((app) => !app.SharedCredentials);
    this.accountIds.set(
      (appsWithOwnCredentials.length ? appsWithOwnCredentials : this.selectedApps()).map(
        ({ Id }) => Id,
      ),
    );
  }

  /**
   * Returns the mode to use if no tab is active. For the form of a single application, this is the
   * mode in which "Done" saves the form.
   */
  private defaultMode(): EditMode {
    return this.isSingleApp() ? 'UpdateAccount' : 'EditApplications';
  }

  private appsById(ids: readonly AppId[]) {
    const byId = new Map(this.portalData().map((app) => [app.Id, app]));
    return ids.flatMap((id) => byId.get(id) ?? []);
  }
}

/** Saves several applications in parallel. `save` returns whether it has changed anything. */
async function saveEach(apps: readonly SsoApp[], save: (app: SsoApp) => Promise<boolean>) {
  const results = await Promise.allSettled(apps.map(save));
  return {
    changed: results.filter((each) => each.status === 'fulfilled' && each.value).length,
    failures: results.flatMap((each): unknown[] =>
      each.status === 'rejected' ? [each.reason] : [],
    ),
    failed: apps.filter((_, at) => results[at].status === 'rejected'),
  };
}

import { computed, inject, Injectable, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { AppId, SsoApp } from '../sso-app';
import { SsoService } from '../sso.service';
import { compileTags, type TagChanges } from '../tags';
import { AppCredentials } from './accounts';
import type { EditMode, SendingMode } from './edit-modes';
import { SsoEditService } from './sso-edit.service';

/** How the requests for several applications went. All of them have run to their end. */
export interface SaveResult {
  changed: number;
  failures: unknown[];
}

type SelectedApp = Pick<SsoApp, 'Id' | 'AutoSignOnEnabled' | 'ShowCostEnabled' | 'Hidden'>;

/** What is selected on the edit page, what is to be done with it, and the doing. */
@Injectable()
export class EditSession {
  private readonly accounts = inject(AppCredentials);
  private readonly edits = inject(SsoEditService);
  private readonly sso = inject(SsoService);

  readonly portalData = signal<readonly SsoApp[]>([]);
  readonly headerSelected = signal<EditMode>('EditApplications');
  /** One application's form in place of the grid and the lists. */
  readonly isSingleApp = signal(false);
  /** With their switches as these stood then: each save sends the opposite of that, also a second one. */
  private readonly selected = signal<readonly SelectedApp[]>([]);
  private readonly accountIds = signal<readonly AppId[]>([]);

  /** In the order in which they were selected. */
  readonly selectedApps = computed(() =>
    this.selected().flatMap((chosen) =>
      this.appsById([chosen.Id]).map((app) => ({ ...app, ...chosen })),
    ),
  );
  /** Those with credentials that were typed and aren't saved. */
  readonly appsWithUnsavedCredentials = computed(() =>
    this.selectedApps().filter((app) => this.accounts.isChanged(app)),
  );
  /** Those of the Account list. One that is unselected there keeps its place. */
  readonly updateApps = computed(() => this.appsById(this.accountIds()));

  /** With `appId`, that application's form. */
  startEditing(apps: readonly SsoApp[], appId = '') {
    this.clearCredentials();
    this.isSingleApp.set(!!appId);
    // What the list has for a password may only stand in its place.
    this.portalData.set(apps.map((app) => ({ ...app, Password: '' })));
    this.select(apps.filter(({ Id }) => String(Id) === appId));
    this.headerSelected.set(this.defaultMode());
  }

  /** Takes over what the server has now. What is selected, and what for, stays. */
  renew(apps: readonly SsoApp[]) {
    const ids = new Set(this.selected().map(({ Id }) => Id));
    const records = apps.map((app) => ({ ...app, Password: '', checked: ids.has(app.Id) }));
    this.portalData.set(records);
    this.select(this.selectedApps());
  }

  clearCredentials() {
    this.accounts.clear();
  }

  /** Selects the application, or unselects it. */
  getEditAppData(app: SsoApp) {
    const others = this.selectedApps().filter(({ Id }) => Id !== app.Id);
    this.select(app.checked ? others : [...others, app]);
  }

  /**
   * A tab leads to its mode, and from there back. False when there is nothing that it could be done with. The one
   * application's form ends with another tab: under a form, "Done" saves that form and nothing else. "Remove" unselects
   * the applications that users haven't added themselves, because these can't be removed.
   */
  choose(mode: EditMode) {
    if (mode === 'RemoveApplication') {
      this.isSingleApp.set(false);
      this.select(this.selectedApps().filter((app) => app.isPersonalApp));
    }
    if (!this.selectedApps().length) return false;
    if (mode === 'UpdateAccount') this.listAccounts();
    else this.isSingleApp.set(false);
    const isModeEnded = mode === this.headerSelected() && mode !== 'AppTagApplications';
    this.headerSelected.set(isModeEnded ? this.defaultMode() : mode);
    return true;
  }

  /** Afterwards those that failed are the selection, so that a second try doesn't turn the others back. */
  async save(mode: SendingMode) {
    const saved = await saveEach(this.selectedApps(), (app) => this.saveOne(mode, app));
    if (saved.failed.length) {
      this.select(saved.failed);
      this.listAccounts();
    }
    return saved;
  }

  /** One text holds all tags of an application, so those that were saved in another tab since go out with it. */
  async saveTagChanges(changes: TagChanges) {
    const apps = this.selectedApps();
    const now = new Map(
      (await firstValueFrom(this.sso.getPortalData())).map((app) => [app.Id, app]),
    );
    return saveEach(apps, async (app) => {
      const Tags = compileTags(now.get(app.Id) ?? app, changes);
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

  /** Shared credentials have no fields: they are listed only when there are no others. */
  private listAccounts() {
    const appsWithOwnCredentials = this.selectedApps().filter((app) => !app.SharedCredentials);
    this.accountIds.set(
      (appsWithOwnCredentials.length ? appsWithOwnCredentials : this.selectedApps()).map(
        ({ Id }) => Id,
      ),
    );
  }

  /** Under a form, "Done" must save that form. */
  private defaultMode(): EditMode {
    return this.isSingleApp() ? 'UpdateAccount' : 'EditApplications';
  }

  private appsById(ids: readonly AppId[]) {
    const byId = new Map(this.portalData().map((app) => [app.Id, app]));
    return ids.flatMap((id) => byId.get(id) ?? []);
  }
}

/** `save` says whether it has changed anything. */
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

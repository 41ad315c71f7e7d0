import { signal } from '@angular/core';
import { Router } from '@angular/router';
import { finalize, firstValueFrom, map, share, tap, timeout, type Observable } from 'rxjs';
import { goBackTo } from '../events/history-steps';
import { UtilityService } from '../feedback/utility.service';
import { fillPath } from '../http/fill-path';
import { isObject } from '../http/outcome';
import { loaderHeader } from '../http/request-options';
import { withoutNullEntries } from '../http/without-null-entries';
import { ApiPaths } from '../constants/api-paths';
import { MenuId } from '../constants/menu-ids';
import { MenuItems, type MenuEntry } from '../constants/menu-items';
import { ModuleCatalog } from '../constants/modules';
import { StorageKeys } from '../constants/storage-keys';
import { SessionState } from './session-state';

export interface AuthorizationEntry {
  mobileMenuItem: MenuId;
  userIsAuthorized: boolean;
  /**
   * Address of another server. The entry `AG3_CAMPAIGN` contains the address of the
   * access-governance server, and `REPORTS_V2` that of the reporting server.
   */
  alternativeUrl?: string;
  isMFARequired?: boolean;
  /** Whether the user is a workflow administrator. The client adds this to every entry. */
  isWorkflowAdmin?: boolean;
}

interface Authorizations {
  authorizationEntries: AuthorizationEntry[];
}

const isAuthorized = (entries: AuthorizationEntry[], id: MenuId) =>
  entries.some((entry) => entry.mobileMenuItem === id && entry.userIsAuthorized);

function withAdminMark({ authorizationEntries: entries }: Authorizations): Authorizations {
  const isWorkflowAdmin = isAuthorized(entries, MenuId.APPROVE_ADMIN);
  return { authorizationEntries: entries.map((entry) => ({ ...entry, isWorkflowAdmin })) };
}

/** Manages which menu entries the user may open, and which page opens after signing in. */
export class MenuAuthorization extends SessionState {
  /**
   * Menu entries that exist, and whether the signed-in user may open each of them. Undefined until
   * loaded, and after signing out.
   */
  readonly menuAuthEntries = signal<AuthorizationEntry[] | undefined>(undefined);
  /** Menu entry of the current page. */
  readonly selectedMenuEntry = signal(this.loggedUser() ? this.storedMenuEntry() : undefined);

  private authorizations?: Observable<Authorizations>;

  /**
   * Returns the stored menu entry. Ignores an entry that another version of the application has
   * stored, if its module doesn't exist in this version.
   */
  private storedMenuEntry() {
    const entry = this.storage.localGet<MenuEntry>(StorageKeys.MENU_ENTRY);
    const isKnown =
      isObject(entry) && (entry.moduleId === undefined || ModuleCatalog.getPrefix(entry));
    return isKnown ? entry : undefined;
  }

  get menuEntriesLoading() {
    return !!this.authorizations;
  }

  /**
   * Loads the menu authorizations. Several pages need them after a sign-in, so they share one
   * request.
   */
  getAuthMenuEntries() {
    const ids = new Set(MenuItems.menuItems.map(({ id }) => id));
    this.authorizations ??= this.http
      .post<Authorizations>(
        `${this.baseUrl}/${ApiPaths.GET_AUTHORIZATIONS}`,
        { menuItems: [...ids, MenuId.APPROVE_ADMIN] },
        { headers: loaderHeader(false) },
      )
      .pipe(
        map(withoutNullEntries),
        map(withAdminMark),
        tap((reply) => this.publish(reply.authorizationEntries)),
        finalize(() => (this.authorizations = undefined)),
        share(),
      );
    return this.authorizations;
  }

  private publish(entries: AuthorizationEntry[]) {
    const entryOf = (id: MenuId) => entries.find(({ mobileMenuItem }) => mobileMenuItem === id);
    const agBaseUrl = entryOf(MenuId.AG3_CAMPAIGN)?.alternativeUrl;
    if (agBaseUrl) {
      this.agBaseUrl = agBaseUrl;
      this.storage.localSet(StorageKeys.AG_BASE_URL, agBaseUrl);
    }
    const repBaseUrl = entryOf(MenuId.REPORTS_V2)?.alternativeUrl;
    if (repBaseUrl) {
      this.repBaseUrl = repBaseUrl;
      this.storage.localSet(StorageKeys.REPORTS_BASE_URL, repBaseUrl);
    }
    // Copy these values to the shared list of menu items, because menus and pages read them there.
    for (const row of MenuItems.menuItems) {
      const entry = entryOf(row.id);
      if (!entry) continue;
      row.isWorkflowAdmin = entry.isWorkflowAdmin;
      if (!row.bypassAuth) row.isMFARequired = !!entry.isMFARequired;
    }
    this.menuAuthEntries.set(entries);
  }

  /** Returns whether the user may open a menu entry. Until the entries have loaded, returns false. */
  hasMenuEntry(id: MenuId) {
    return isAuthorized(this.menuAuthEntries() ?? [], id);
  }

  /** Loads whether the user must verify their identity with MFA to open a menu entry. */
  getPasswordMFARequiredMenuEntries(menuEntry: MenuId, showLoader = true) {
    const path = fillPath(ApiPaths.GET_PASSWORD_MFA_REQUIRED_MENU_ENTRY, { menuEntry });
    return this.http.get<{ isMFARequired: boolean }>(`${this.baseUrl}/${path}`, {
      headers: loaderHeader(showLoader),
    });
  }

  /** Opens the menu entry if the user is authorized for it. Otherwise, opens the main menu. */
  async checkModulePermission({ authorizationEntries }: Authorizations, id: MenuId) {
    const row = MenuItems.menuItems.find((entry) => entry.id === id);
    if (!isAuthorized(authorizationEntries, id) || !row) return this.open('mainmenu');
    this.storage.localSet(StorageKeys.MENU_ENTRY, row);
    this.selectedMenuEntry.set({ ...row });
    await this.injector.get(UtilityService).goToMenuEntryPage(row);
  }

  /**
   * Opens the first page after a sign-in: a pending notification, the page where the previous
   * session expired, the user's first menu entry, or the main menu.
   */
  async checkSelectedApp() {
    const pending = this.storage.localGet(StorageKeys.REDIRECT_FOR_NOTIFICATION, false);
    const addressee = this.storage.localGet(StorageKeys.NOTIFICATION_PERSON, false);
    this.storage.localRemove(StorageKeys.REDIRECT_FOR_NOTIFICATION);
    if (pending && (!addressee || addressee === this.domainUserId))
      return this.treatRedirectAfterLogin();
    const { interrupted } = this;
    if (interrupted) {
      this.interrupted = undefined;
      this.selectedMenuEntry.set(interrupted.menuEntry);
      return goBackTo(this.injector.get(Router), interrupted);
    }
    const own = this.storage.localGet<MenuId[]>(this.mainMenuKey);
    return Array.isArray(own) && own.length ? this.openAuthorized(own[0]) : this.open('mainmenu');
  }

  /** Opens the enrollment for a user who must enroll before anything else. */
  setEnrollmentContext() {
    return this.openAuthorized(MenuId.ENROLLMENT);
  }

  private async openAuthorized(id: MenuId) {
    try {
      const authorizations = await firstValueFrom(this.getAuthMenuEntries().pipe(timeout(60_000)));
      await this.checkModulePermission(authorizations, id);
    } catch {
      await this.open('mainmenu');
    }
  }

  /**
   * Opens the notification that the user tapped before signing in. The stored notification is
   * deleted, so that it opens only once.
   */
  async treatRedirectAfterLogin() {
    const type = this.storage.localGet(StorageKeys.NOTIFICATION_TYPE, false);
    const data = this.storage.localGet<{ id?: number } | number>(StorageKeys.NOTIFICATION_DATA);
    this.storage.localRemove(StorageKeys.NOTIFICATION_TYPE);
    this.storage.localRemove(StorageKeys.NOTIFICATION_DATA);
    if (type !== 'request') return this.open('mainmenu');
    if (typeof data !== 'object' || !data.id) return this.open('approver/requests');
    this.storage.localSet(StorageKeys.APPROVER_DETAIL, {
      request: data,
      isAllowDurationChange: false,
      isAdminMode: false,
      fromNotification: true,
    });
    await this.open(`approver/requests/${data.id}`);
  }

  protected async open(path: string) {
    await this.injector.get(Router).navigateByUrl(`/${path}`);
  }
}

import { computed, inject, Service, signal } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { reopenPage } from '../core/events/on-screen';
import { createPageCheck } from '../core/events/page-check';
import { UtilityService } from '../core/feedback/utility.service';
import { isObject } from '../core/http/outcome';
import { AuthService } from '../core/session/auth.service';
import { DraftStore } from '../core/storage/draft-store';
import { StorageService } from '../core/storage/storage.service';
import { MenuId } from '../core/constants/menu-ids';
import { MenuItems, type MenuEntry } from '../core/constants/menu-items';
import { ModuleCatalog } from '../core/constants/modules';
import { StorageKeys } from '../core/constants/storage-keys';

/**
 * Menu entries that may require MFA, depending on the authentication methods that the user has set
 * up. The server is asked each time one of these entries opens.
 */
const needsVerificationCheck: MenuId[] = [MenuId.CHANGE_PASSWORD_SELF, MenuId.ENROLLMENT];

/**
 * Provides the menu entries that the user may open, and opens them. Used by the side menu and the
 * main menu.
 */
@Service()
export class MenuNavigation {
  private readonly auth = inject(AuthService);
  private readonly drafts = inject(DraftStore);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  /**
   * Menu entries that the user may open, in the order of `MenuItems`. Undefined until the server
   * has responded.
   */
  readonly authorized = computed(() => {
    const entries = this.auth.menuAuthEntries();
    const ids = new Set(
      entries?.filter((entry) => entry.userIsAuthorized).map((entry) => entry.mobileMenuItem),
    );
    return entries && MenuItems.menuItems.filter(({ id }) => ids.has(id));
  });
  readonly isLoading = signal(true);

  /** Loads the user's permissions, the number of pending requests, and the server version. */
  load() {
    this.isLoading.set(true);
    const ignoreErrors = { error: () => undefined };
    this.auth.getVondVersion().subscribe(ignoreErrors);
    this.auth.GetApproverRequestsCount().subscribe(ignoreErrors);
    const done = () => this.isLoading.set(false);
    this.auth.getAuthMenuEntries().subscribe({ error: done, complete: done });
  }

  badgeOf({ id }: MenuEntry) {
    return id === MenuId.APPROVE ? this.auth.openDistinctRequests() : undefined;
  }

  /**
   * Compares the ID and title, because several entries may share an ID. The entries can't be
   * compared directly, because the active one may be a copy from storage.
   */
  isActive({ id, title }: MenuEntry) {
    const activeEntry = this.auth.selectedMenuEntry();
    return activeEntry?.id === id && activeEntry.title === title;
  }

  /**
   * Makes an entry the active one. The signal contains a copy, because `open` changes the entry and
   * sets it again. The signal wouldn't notice a change within the same object.
   */
  setActive(entry: MenuEntry) {
    this.storage.localSet(StorageKeys.MENU_ENTRY, entry);
    this.auth.selectedMenuEntry.set({ ...entry });
  }

  async open(entry: MenuEntry) {
    this.setActive(entry);
    // Lifecycle pages store the user that they change. Delete the one of an earlier action: if an
    // entry requires MFA, its page doesn't ask for a user, and would change that one again.
    if (ModuleCatalog.getPrefix(entry) === 'lcm')
      this.storage.localRemove(StorageKeys.TARGET_LCM_USER);
    if (needsVerificationCheck.includes(entry.id)) {
      // If the user has just pressed another menu entry, its page may still be loading. Cancel that
      // navigation, so that the page doesn't open while this method waits for the server.
      this.router.currentNavigation()?.abort();
      const isStillOnPage = createPageCheck(this.router);
      const reply: unknown = await firstValueFrom(
        this.auth.getPasswordMFARequiredMenuEntries(entry.id),
      ).catch(() => undefined);
      if (isObject(reply) && 'isMFARequired' in reply) entry.isMFARequired = !!reply.isMFARequired;
      // The user may have opened another page while the request was pending.
      if (!this.isActive(entry) || !isStillOnPage()) return;
      // Store the updated entry, so that the page still knows after a reload whether MFA is
      // required.
      this.setActive(entry);
    }
    this.drafts.startNewDraft(ModuleCatalog.getDraftUrl(entry));
    if (this.router.url === ModuleCatalog.getFirstPage(entry)) return reopenPage();
    await this.utility.goToMenuEntryPage(entry);
  }
}

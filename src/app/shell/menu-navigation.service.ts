import { computed, inject, Service, signal } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { reopenPage } from '../core/events/on-screen';
import { createPageCheck } from '../core/events/page-check';
import { UtilityService } from '../core/feedback/utility.service';
import { isReply } from '../core/http/outcome';
import { AuthService } from '../core/session/auth.service';
import { DraftStore } from '../core/storage/draft-store';
import { StorageService } from '../core/storage/storage.service';
import { MenuId } from '../core/constants/menu-ids';
import { MenuItems, type MenuEntry } from '../core/constants/menu-items';
import { ModuleCatalog } from '../core/constants/modules';
import { StorageKeys } from '../core/constants/storage-keys';

/** Whether these ask for proof depends on what the person has set up by now. */
const needsVerificationCheck: MenuId[] = [MenuId.CHANGE_PASSWORD_SELF, MenuId.ENROLLMENT];

/** What the side menu and the main menu share: which entries there are, and how one opens. */
@Service()
export class MenuNavigation {
  private readonly auth = inject(AuthService);
  private readonly drafts = inject(DraftStore);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);

  /** The entries that the server allows, in the catalogue's order. Undefined until it has answered. */
  readonly authorized = computed(() => {
    const entries = this.auth.menuAuthEntries();
    const ids = new Set(
      entries?.filter((entry) => entry.userIsAuthorized).map((entry) => entry.mobileMenuItem),
    );
    return entries && MenuItems.menuItems.filter(({ id }) => ids.has(id));
  });
  readonly isLoading = signal(true);

  /** Asks the server what the person may open. */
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

  /** Several entries share an id, and the one in use may be a copy from storage. */
  isActive({ id, title }: MenuEntry) {
    const inUse = this.auth.selectedMenuEntry();
    return inUse?.id === id && inUse.title === title;
  }

  /** As a copy: the catalogue's row changes with what the server says. */
  setActive(entry: MenuEntry) {
    this.storage.localSet(StorageKeys.MENU_ENTRY, entry);
    this.auth.selectedMenuEntry.set({ ...entry });
  }

  async open(entry: MenuEntry) {
    this.setActive(entry);
    // An entry that asks for proof skips the choice of a person, and would open on that of an earlier action.
    if (ModuleCatalog.getPrefix(entry) === 'lcm')
      this.storage.localRemove(StorageKeys.TARGET_LCM_USER);
    if (needsVerificationCheck.includes(entry.id)) {
      // The page of an entry that was pressed before may be on its way already.
      this.router.currentNavigation()?.abort();
      const isStillOnPage = createPageCheck(this.router);
      const reply: unknown = await firstValueFrom(
        this.auth.getPasswordMFARequiredMenuEntries(entry.id),
      ).catch(() => undefined);
      if (isReply(reply) && 'isMFARequired' in reply) entry.isMFARequired = !!reply.isMFARequired;
      // The person may have gone elsewhere meanwhile.
      if (!this.isActive(entry) || !isStillOnPage()) return;
      // A reload of the page must know the answer too.
      this.setActive(entry);
    }
    this.drafts.startNewDraft(ModuleCatalog.getAction(entry));
    if (this.router.url === ModuleCatalog.getFirstPage(entry)) return reopenPage();
    await this.utility.goToMenuEntryPage(entry);
  }
}

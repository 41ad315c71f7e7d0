/*
 * Lets the user view, fill and rearrange a personal menu that is kept in local storage. Edits go
 * to `editedIds`, a working copy of `savedIds`, and reach the storage only through `saveMenu`.
 * When the authorizations arrive or change, the stored menu is reconciled with them and saved
 * again. Entering the page returns to the saved menu, clears temporary data and takes over a
 * session from the link, if there is one.
 */
import {
  Component,
  computed,
  effect,
  inject,
  Injector,
  linkedSignal,
  signal,
  untracked,
} from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonReorder } from '@ionic/angular/ion-reorder';
import { IonReorderGroup } from '@ionic/angular/ion-reorder-group';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { addOutline } from '../../core/ui/first-icons';
import { LayoutService } from '../../core/ui/layout.service';
import { AuthService } from '../../core/session/auth.service';
import { takeSessionLink } from '../../core/session/session-link';
import { SharedDataService } from '../../core/cache/shared-data.service';
import { StorageService } from '../../core/storage/storage.service';
import type { MenuId } from '../../core/constants/menu-ids';
import type { MenuEntry } from '../../core/constants/menu-items';
import { ModuleCatalog } from '../../core/constants/modules';
import { StorageKeys } from '../../core/constants/storage-keys';
import { onBackButton } from '../../core/events/on-screen';
import { LoadFailedComponent } from '../../shared/list/load-failed.component';
import { MenuIconComponent } from '../../shared/menu-icon.component';
import { MenuNavigation } from '../menu-navigation.service';
import { openNews } from '../news/open-news';
import {
  authorizedMenuIds,
  menuEntriesForIds,
  menuIdsOf,
  moveMenuId,
  parseMenuIds,
} from './own-menu';
import { temporaryData } from './temporary-data';

type Mode = 'view' | 'add' | 'edit';

const editLabels: Record<Mode, string> = { view: 'Edit', add: 'Next', edit: 'Done' };

/** Shows the user's personal menu. Users can select which entries it contains, and reorder them. */
@Component({
  selector: 'app-main-menu',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonRefresher,
    IonRefresherContent,
    IonReorder,
    IonReorderGroup,
    IonSkeletonText,
    IonTitle,
    IonToolbar,
    LoadFailedComponent,
    MenuIconComponent,
  ],
  templateUrl: './main-menu.page.html',
  styleUrl: './main-menu.page.scss',
})
export class MainMenuPage {
  private readonly auth = inject(AuthService);
  private readonly data = inject(SharedDataService);
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  protected readonly menu = inject(MenuNavigation);

  protected readonly mode = signal<Mode>('view');
  /**
   * Compares the contents, because saving an identical menu after a refresh of the authorizations
   * would otherwise reset `editedIds` and lose unsaved edits.
   */
  private readonly savedIds = signal<MenuId[]>([], {
    equal: (one, other) => one.join() === other.join(),
  });
  /**
   * Menu as edited by the user, which is saved when they press "Done". The changes are discarded if
   * the saved menu changes first, for example because the user has lost a permission.
   */
  protected readonly editedIds = linkedSignal(() => this.savedIds());
  private readonly available = computed(() => this.menu.authorized() ?? []);
  /**
   * Selecting needs the whole range of entries, including those not yet chosen. The other modes
   * show just the user's own.
   */
  protected readonly displayedEntries = computed(() =>
    this.mode() === 'add'
      ? this.available()
      : menuEntriesForIds(this.editedIds(), this.available()),
  );
  /**
   * Number of rendered rows. Only a few are added per frame, because rendering all rows at once
   * blocks a slow phone for a second.
   */
  protected readonly renderedRowCount = signal(0);
  private readonly hasAllEntries = computed(() =>
    menuIdsOf(this.available()).every((id) => this.editedIds().includes(id)),
  );
  protected readonly editLabel = computed(() => editLabels[this.mode()]);
  protected readonly toggleAllLabel = computed(() => {
    if (this.mode() === 'edit') return 'Remove All';
    return this.hasAllEntries() ? 'Unselect All' : 'Select All';
  });

  constructor() {
    addIcons({ addOutline });
    // Each update triggers this effect again until there are enough rows: with 10 entries, the
    // count goes from 0 to 4, 8 and 12, and then stops. The cleanup cancels a pending frame, so
    // that frames don't pile up when the entries change in between.
    effect((onCleanup) => {
      if (this.renderedRowCount() >= this.displayedEntries().length) return;
      const frame = requestAnimationFrame(() => this.renderedRowCount.update((rows) => rows + 4));
      onCleanup(() => cancelAnimationFrame(frame));
    });
    onBackButton(
      () => this.showSavedMenu(),
      () => this.mode() !== 'view',
    );
    inject(LayoutService).showMenuIfWide();
    effect(() => {
      const authorizations = this.auth.menuAuthEntries();
      if (!authorizations) return;
      // Only new authorizations may trigger this effect. Without `untracked`, the signals read
      // here, such as `available`, would trigger it as well.
      untracked(() => {
        const stored = parseMenuIds(this.storage.localGet<unknown>(this.auth.mainMenuKey));
        this.saveMenu(authorizedMenuIds(stored, this.available(), authorizations));
      });
    });
  }

  /**
   * Ionic keeps pages alive and calls this on every visit, whereas the constructor runs only once.
   */
  ionViewWillEnter() {
    this.showSavedMenu();
    for (const key of [StorageKeys.MAIN_BUCKET, ...temporaryData]) this.storage.localRemove(key);
    this.data.clearModuleCaches();
    void this.takeOverSession();
  }

  /** Signs the user in if the URL contains a session from another deployment. */
  private async takeOverSession() {
    const link = await takeSessionLink('mainmenu');
    if (link && (await this.auth.doLoginFromRefreshToken(link.refreshToken, link.baseUrl))) {
      const own = parseMenuIds(parse(link.menuItems));
      // An empty list from the link leaves the menu stored on this device as it is.
      if (own.length) this.storage.localSet(this.auth.mainMenuKey, own);
    }
    // Also needed after a failed sign-in, because `AuthGuard` admits users without a session if
    // the link seems to contain one.
    if (!this.auth.loggedIn()) await this.router.navigateByUrl('/login', { replaceUrl: true });
  }

  private saveMenu(own: MenuId[]) {
    this.savedIds.set(own);
    this.storage.localSet(this.auth.mainMenuKey, own);
  }

  /**
   * Resets the copy explicitly, because `editedIds` follows `savedIds` only when that changes,
   * which it doesn't if the user abandons an edit.
   */
  private showSavedMenu() {
    this.editedIds.set(this.savedIds());
    this.mode.set('view');
  }

  protected onRefreshClick(event?: Event) {
    this.menu.load();
    // Ends the pull gesture right away, without waiting for the menu to load.
    void (event?.target as HTMLIonRefresherElement | null)?.complete();
  }

  protected onAddClick() {
    this.mode.set('add');
  }

  /** Switches to the next mode. Changes to the menu are saved only when the user presses "Done". */
  protected onEditClick() {
    // "view" leads to "edit", and so does "add" if something is selected. An empty selection in
    // "add" returns to the saved menu. In "edit", saving must come first, because `showSavedMenu`
    // then overwrites the edited IDs with the saved ones.
    const mode = this.mode();
    if (mode === 'edit') this.saveMenu(this.editedIds());
    if (mode === 'view' || (mode === 'add' && this.editedIds().length)) this.mode.set('edit');
    else this.showSavedMenu();
  }

  protected toggleAllEntries() {
    // In "edit", the button only ever removes. In "add", it clears the selection only if it is
    // complete, so a partial selection is filled up first.
    const removes = this.mode() === 'edit' || this.hasAllEntries();
    this.editedIds.set(removes ? [] : menuIdsOf(this.available()));
  }

  /**
   * In "add", a tap toggles the entry, and a newly selected one goes to the end of the menu. In
   * "edit", a tap does nothing.
   */
  protected onMenuItemClick(entry: MenuEntry) {
    if (this.mode() === 'add') {
      this.editedIds.update((own) =>
        own.includes(entry.id) ? own.filter((id) => id !== entry.id) : [...own, entry.id],
      );
    } else if (this.mode() === 'view') {
      void (entry.url === 'news' ? openNews(this.injector) : this.menu.open(entry));
    }
  }

  protected remove({ id }: MenuEntry, { target }: Event) {
    const row = (target as Element).closest('ion-item');
    // The last row has no next sibling, so the focus moves to the previous one. This has to happen
    // before the update, while the row is still in the document.
    const neighbor = row?.nextElementSibling ?? row?.previousElementSibling;
    // Move the focus to the next row, so that keyboard users keep their place in the list.
    neighbor?.querySelector<HTMLElement>('.mark')?.focus();
    this.editedIds.update((own) => own.filter((one) => one !== id));
  }

  protected doReorder(
    event: CustomEvent<{ from: number; to: number; complete: (moves: false) => void }>,
  ) {
    const { from, to, complete } = event.detail;
    // Passing false keeps Ionic from moving the elements itself. Angular renders the new order
    // from `editedIds`, and both moving the same rows would mix them up.
    complete(false);
    this.move(from, to);
  }

  protected move(from: number, to: number) {
    // A position outside the list gives undefined, so moving the first row up or the last one down
    // has no effect.
    const [entry, other] = [this.displayedEntries()[from], this.displayedEntries()[to]];
    if (entry && other && entry !== other) {
      this.editedIds.update((own) => moveMenuId(own, entry.id, other.id));
    }
  }

  protected prefixOf(entry: MenuEntry) {
    return ModuleCatalog.getPrefix(entry);
  }
}

function parse(text: string | undefined): unknown {
  try {
    // A missing text becomes an empty string, which isn't valid JSON, so it ends up as undefined
    // just like malformed text.
    return JSON.parse(text ?? '');
  } catch {
    return undefined;
  }
}

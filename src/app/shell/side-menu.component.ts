import {
  Component,
  computed,
  effect,
  inject,
  Injector,
  linkedSignal,
  untracked,
} from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { chevronForwardOutline, helpBuoyOutline, logOutOutline } from 'ionicons/icons';
import { onLogout } from '../core/events/on-logout';
import { LayoutService } from '../core/ui/layout.service';
import { UserService } from '../core/people/user.service';
import type { DecodedUserData } from '../core/session/access-token';
import { cloud } from '../core/providers';
import { AuthService } from '../core/session/auth.service';
import { SharedDataService } from '../core/cache/shared-data.service';
import { MenuItems, type MenuEntry } from '../core/constants/menu-items';
import { ModuleId } from '../core/constants/module-ids';
import { ModuleCatalog } from '../core/constants/modules';
import { MenuIconComponent } from '../shared/menu-icon.component';
import { AddressComponent } from '../shared/people/address.component';
import { AvatarComponent } from '../shared/people/avatar.component';
import { MenuNavigation } from './menu-navigation.service';
import { openNews } from './news/open-news';
import { preloadOwnMenu } from './preload-menu';

const profile = MenuItems.menuItems.find(({ title }) => title === 'Edit Profile')!;

/**
 * Lists the pages that the user may open, grouped by module. The menu is displayed in full or as a
 * narrow strip of icons.
 */
@Component({
  selector: 'app-side-menu',
  imports: [AddressComponent, AvatarComponent, IonIcon, IonSkeletonText, MenuIconComponent],
  templateUrl: './side-menu.component.html',
  styleUrl: './side-menu.component.scss',
  host: { '[class.strip]': 'isStrip()' },
})
export class SideMenuComponent {
  private readonly injector = inject(Injector);
  private readonly pages = inject(NavController);
  private readonly router = inject(Router);
  private readonly sharedData = inject(SharedDataService);
  private readonly users = inject(UserService);
  protected readonly auth = inject(AuthService);
  protected readonly layout = inject(LayoutService);
  protected readonly menu = inject(MenuNavigation);
  /** Whether a cloud project is configured. "What's New" requires one. */
  protected readonly hasCloud = !!cloud;

  /**
   * Whether the menu is displayed as a strip of icons. This doesn't change while the menu slides
   * out of view.
   */
  protected readonly isStrip = linkedSignal<string, boolean>({
    source: this.layout.menuState,
    computation: (state, previous) =>
      state === 'collapsed' ? (previous?.value ?? false) : state === 'quarter',
  });
  protected readonly modules = computed(() => {
    const authorized = this.menu.authorized() ?? [];
    return Object.values(ModuleId)
      .map((id) => ({
        id,
        ...ModuleCatalog.modules[id],
        entries: authorized.filter((entry) => entry.moduleId === id),
      }))
      .filter(({ entries }) => entries.length);
  });
  /**
   * ID of the module that contains the active entry. Undefined if the module has only one entry,
   * because such a module can't be expanded.
   */
  private readonly activeModuleId = computed(() => {
    const id = this.auth.selectedMenuEntry()?.moduleId;
    return this.modules().find((module) => module.id === id && module.entries.length > 1)?.id;
  });
  /**
   * ID of the module whose entries are displayed. Opening a page expands its module. If the page
   * belongs to a module with only one entry, the previous module stays expanded.
   */
  protected readonly expandedModule = linkedSignal<ModuleId | undefined, ModuleId | undefined>({
    source: this.activeModuleId,
    computation: (group, previous) => group ?? previous?.value,
  });
  protected readonly isProfileActive = computed(() => this.menu.isActive(profile));
  protected readonly picture = computed(() => {
    const user = this.auth.loggedUser();
    return this.users.pictureOf(user?.UserPrimaryDomain, user?.UserId);
  });

  constructor() {
    preloadOwnMenu();
    onLogout(() => this.expandedModule.set(undefined));
    addIcons({ chevronForwardOutline, helpBuoyOutline, logOutOutline });
    effect(() => {
      const user = this.auth.loggedUser();
      if (user) untracked(() => this.loadPicture(user));
    });
  }

  private loadPicture({ UserPrimaryDomain, UserId }: DecodedUserData) {
    this.users.checkAndUpdateUserCachePicture(UserPrimaryDomain, UserId).catch(() => undefined);
  }

  protected toggleModule(id: ModuleId) {
    this.expandedModule.update((open) => (open === id ? undefined : id));
  }

  /** Expands the menu to its full width, because the strip has no room for a module's entries. */
  protected openModuleMenu(id: ModuleId) {
    this.expandedModule.set(id);
    this.layout.toggleMenu('full');
  }

  protected redirectToPage(entry: MenuEntry) {
    this.sharedData.clearUserData();
    this.layout.closeMenuIfNarrow();
    void this.menu.open(entry);
  }

  protected goToProfile() {
    this.menu.setActive(profile);
    this.layout.closeMenuIfNarrow();
    void this.router.navigateByUrl('/profile');
  }

  protected goToNewsModal() {
    this.layout.closeMenuIfNarrow();
    void openNews(this.injector);
  }

  protected signout() {
    this.layout.toggleMenu('collapsed');
    // `navigateRoot` removes the user's pages, which Ionic would otherwise keep alive below the
    // logout page.
    void this.pages.navigateRoot('/logout');
  }
}

import { Component, computed, effect, ElementRef, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationError, NavigationSkipped, Router } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { filter, map } from 'rxjs';
import { hasResolved } from '../core/events/has-resolved';
import { firstPageRendered } from '../core/events/first-page-rendered';
import { addLayer, removeLayer } from '../core/events/history-steps';
import { createQueue } from '../core/events/create-queue';
import { onLogout } from '../core/events/on-logout';
import { yieldBriefly } from '../core/events/pause';
import { showNotLoaded } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { installPageBehavior } from '../core/ui/page-behavior';
import { LayoutService } from '../core/ui/layout.service';
import { AuthService } from '../core/session/auth.service';
import { StorageService } from '../core/storage/storage.service';
import { ModuleCatalog } from '../core/constants/modules';
import { StorageKeys } from '../core/constants/storage-keys';
import { ModulesHeaderComponent } from '../shared/headers/modules-header.component';
import { menuEntryForUrl } from './entry-at';
import { SideMenuComponent } from './side-menu.component';

const pathOf = (url: string) => url.split(/[?#]/)[0];

/** The frame of every page: the module's header, the side menu, and the page itself. */
@Component({
  selector: 'app-split-layout',
  imports: [IonRouterOutlet, ModulesHeaderComponent, SideMenuComponent],
  template: `
    @if (isFrameRendered()) {
      <app-modules-header [headerImg]="moduleHeader()" [showHome]="isSignedInPage()" />
      <div class="frame">
        <nav
          aria-label="Menu"
          [class]="isMenuVisible() ? layout.menuState() : 'collapsed'"
          [class.over]="!layout.isWide()"
          [inert]="!isMenuVisible()"
        >
          @defer (when hasMenuCode() && auth.loggedIn()) {
            <app-side-menu />
          }
        </nav>
        <!-- The main landmark is the page's own. -->
        <div class="page" [inert]="isMenuOverlay()">
          @if (isOutletRendered()) {
            <ion-router-outlet />
          }
        </div>
        @if (isMenuOverlay()) {
          <!-- The keyboard has Escape and the header's button. -->
          <!-- eslint-disable-next-line @angular-eslint/template/click-events-have-key-events, @angular-eslint/template/interactive-supports-focus -->
          <div class="backdrop" (click)="layout.toggleMenu('collapsed')"></div>
        }
        @if (isNavigating()) {
          <div class="awaited" role="status" aria-label="Loading"></div>
        }
      </div>
    }
  `,
  styleUrl: './split-layout.component.scss',
  host: { '(document:keydown.escape)': 'closeMenu()' },
})
export class SplitLayoutComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly utility = inject(UtilityService);
  protected readonly auth = inject(AuthService);
  protected readonly layout = inject(LayoutService);

  private readonly path = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map((event) => pathOf(event.urlAfterRedirects)),
    ),
    { initialValue: '' },
  );
  protected readonly moduleHeader = computed(() => {
    if (/^\/(login|logout|register)/.test(this.path())) return 'auth';
    if (this.path() === '/mainmenu') return 'mainmenu';
    const entry = this.auth.selectedMenuEntry();
    return entry?.headerLabel || (entry && ModuleCatalog.getPrefix(entry)) || 'general';
  });
  /** The sign-in page stays as it is until the next page comes. */
  protected readonly isSignedInPage = computed(
    () => this.auth.loggedIn() && this.moduleHeader() !== 'auth',
  );
  protected readonly isMenuVisible = computed(
    () => this.auth.loggedIn() && this.layout.menuState() !== 'collapsed',
  );
  private readonly isFirstPageRendered = hasResolved(firstPageRendered);
  /** Code that failed to come once, an `@defer` never asks for again. So it begins when the code is here. */
  protected readonly hasMenuCode = signal(false);
  protected readonly isMenuOverlay = computed(() => this.isMenuVisible() && !this.layout.isWide());
  /** Whether the page or the menu that was pressed for is still on its way. */
  protected readonly isNavigating = computed(
    () => !!this.router.currentNavigation() || (this.isMenuOverlay() && !this.hasMenuCode()),
  );
  private readonly importInSequence = createQueue();
  private failures = 0;
  /** The layout, its frame and the first page are built one after the other. */
  protected readonly isFrameRendered = signal(false);
  protected readonly isOutletRendered = signal(false);

  constructor() {
    installPageBehavior();
    void this.renderInSteps();

    // The pages that lie below the present one end with the next step. Nobody else must come back to them.
    const pages = inject(NavController);
    onLogout(() => pages.setDirection('root'));

    // Addresses are also typed and gone back to, and a chosen entry may fail to open.
    const navigationEndEvents = [NavigationEnd, NavigationError, NavigationSkipped];
    this.router.events
      .pipe(
        filter((event) => navigationEndEvents.some((ending) => event instanceof ending)),
        takeUntilDestroyed(),
      )
      .subscribe(() =>
        this.auth.selectedMenuEntry.update((inUse) =>
          menuEntryForUrl(pathOf(this.router.url), inUse),
        ),
      );

    // On the body, so that dialogs have the module's colours too.
    effect(() => (document.body.dataset['module'] = this.moduleHeader()));

    effect(() => {
      const entry = this.auth.selectedMenuEntry();
      if (entry) this.storage.localSet(StorageKeys.MENU_ENTRY, entry);
      else this.storage.localRemove(StorageKeys.MENU_ENTRY);
    });

    effect(() => {
      const isInside = this.isSignedInPage();
      untracked(() => {
        if (isInside) this.layout.showMenuIfWide();
        else this.layout.toggleMenu('collapsed');
      });
    });

    effect(() => {
      if (this.isMenuOverlay()) addLayer(this.element, () => this.closeMenu());
      else removeLayer(this.element);
    });

    // On a phone the menu is out of sight until somebody opens it: the page comes first.
    // After a failure, once more with each page, and with each press on the menu's button.
    effect(() => {
      this.path();
      const isOpen = this.layout.menuState() !== 'collapsed';
      const isWanted = isOpen || this.layout.isWide() || this.isFirstPageRendered();
      if (isWanted && this.auth.loggedIn() && !this.hasMenuCode()) void this.loadMenu();
    });
  }

  private async loadMenu() {
    // Beside a page, the page tells of a failure. Before the menu is opened, nobody misses it.
    const isMenuExpected = this.isMenuOverlay();
    try {
      // Who opens the menu while an attempt is failing gets one of their own.
      await this.importInSequence(() => import('./side-menu.component'));
      this.hasMenuCode.set(true);
    } catch (error) {
      const isStillExpected = isMenuExpected && this.isMenuOverlay();
      // Some browsers never ask again for what failed to come. Beside the pages, only a menu that stays away says so.
      const isPermanentlyMissing =
        this.layout.isWide() && ++this.failures === 2 && this.utility.internetConnected();
      if (!isStillExpected && !isPermanentlyMissing) return;
      if (isStillExpected) this.layout.toggleMenu('collapsed');
      showNotLoaded(this.utility, error);
    }
  }

  private async renderInSteps() {
    await yieldBriefly();
    this.isFrameRendered.set(true);
    await yieldBriefly();
    this.isOutletRendered.set(true);
  }

  /** The keyboard goes back to the button that opened the menu. */
  protected closeMenu() {
    if (!this.isMenuOverlay()) return;
    const button = this.element.querySelector('ion-button')?.shadowRoot?.querySelector('button');
    this.layout.closeMenuIfNarrow();
    button?.focus();
  }
}

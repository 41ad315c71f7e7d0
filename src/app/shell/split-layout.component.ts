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
import { showCodeLoadError } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { installPageBehavior } from '../core/ui/page-behavior';
import { LayoutService } from '../core/ui/layout.service';
import { AuthService } from '../core/session/auth.service';
import { StorageService } from '../core/storage/storage.service';
import { ModuleCatalog } from '../core/constants/modules';
import { StorageKeys } from '../core/constants/storage-keys';
import { ModulesHeaderComponent } from '../shared/headers/modules-header.component';
import { menuEntryForUrl } from './menu-entry-for-url';
import { SideMenuComponent } from './side-menu.component';

const pathOf = (url: string) => url.split(/[?#]/)[0];

/** Layout shared by all pages: the module's header, the side menu, and the page itself. */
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
        <!-- Each page has its own main landmark, so this element has none. -->
        <div class="page" [inert]="isMenuOverlay()">
          @if (isOutletRendered()) {
            <ion-router-outlet />
          }
        </div>
        @if (isMenuOverlay()) {
          <!-- Keyboard users can close the menu with Escape or the button in the header. -->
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
  /**
   * Whether to show the layout for signed-in users. After signing in, the sign-in page keeps its
   * own layout until the next page opens.
   */
  protected readonly isSignedInPage = computed(
    () => this.auth.loggedIn() && this.moduleHeader() !== 'auth',
  );
  protected readonly isMenuVisible = computed(
    () => this.auth.loggedIn() && this.layout.menuState() !== 'collapsed',
  );
  private readonly isFirstPageRendered = hasResolved(firstPageRendered);
  /**
   * Whether the side menu's code has loaded. The `@defer` block waits for this signal, because it
   * never retries a failed import.
   */
  protected readonly hasMenuCode = signal(false);
  protected readonly isMenuOverlay = computed(() => this.isMenuVisible() && !this.layout.isWide());
  /** Whether a page or the opened side menu is still loading. */
  protected readonly isNavigating = computed(
    () => !!this.router.currentNavigation() || (this.isMenuOverlay() && !this.hasMenuCode()),
  );
  private readonly importInSequence = createQueue();
  private failures = 0;
  /**
   * The frame and the first page are rendered in separate steps, so that a slow phone can respond
   * in between.
   */
  protected readonly isFrameRendered = signal(false);
  protected readonly isOutletRendered = signal(false);

  constructor() {
    installPageBehavior();
    void this.renderInSteps();

    // After a logout, the next navigation removes all pages that Ionic keeps alive. Otherwise, the
    // next user could return to them.
    const pages = inject(NavController);
    onLogout(() => pages.setDirection('root'));

    // Determine the active menu entry from the URL after each navigation, because users can also
    // navigate without the menu, and a selected page may fail to open.
    const navigationEndEvents = [NavigationEnd, NavigationError, NavigationSkipped];
    this.router.events
      .pipe(
        filter((event) => navigationEndEvents.some((ending) => event instanceof ending)),
        takeUntilDestroyed(),
      )
      .subscribe(() =>
        this.auth.selectedMenuEntry.update((activeEntry) =>
          menuEntryForUrl(pathOf(this.router.url), activeEntry),
        ),
      );

    // The attribute is set on the body, so that dialogs also have the module's colors.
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

    // On narrow screens, the menu loads after the first page, because it is hidden until the user
    // opens it. If loading fails, the next navigation or opening the menu tries again.
    effect(() => {
      this.path();
      const isOpen = this.layout.menuState() !== 'collapsed';
      const isWanted = isOpen || this.layout.isWide() || this.isFirstPageRendered();
      if (isWanted && this.auth.loggedIn() && !this.hasMenuCode()) void this.loadMenu();
    });
  }

  private async loadMenu() {
    // Remember whether the user has opened the menu over the page, and is waiting for it. Only then
    // is a first failure reported.
    const isMenuExpected = this.isMenuOverlay();
    try {
      // An earlier import may still be running. If the menu was closed when it started, its failure
      // isn't reported. So wait for it, and then import again to report the failure now.
      await this.importInSequence(() => import('./side-menu.component'));
      this.hasMenuCode.set(true);
    } catch (error) {
      const isStillExpected = isMenuExpected && this.isMenuOverlay();
      // On wide screens, the first failure isn't reported, because the next navigation tries again.
      // The second failure is reported, because some browsers never retry a failed import. The menu
      // would then stay missing without a message.
      const isPermanentlyMissing =
        this.layout.isWide() && ++this.failures === 2 && this.utility.internetConnected();
      if (!isStillExpected && !isPermanentlyMissing) return;
      if (isStillExpected) this.layout.toggleMenu('collapsed');
      showCodeLoadError(this.utility, error);
    }
  }

  private async renderInSteps() {
    await yieldBriefly();
    this.isFrameRendered.set(true);
    await yieldBriefly();
    this.isOutletRendered.set(true);
  }

  /** Closes the menu and returns the focus to the button that opened it. */
  protected closeMenu() {
    if (!this.isMenuOverlay()) return;
    const button = this.element.querySelector('ion-button')?.shadowRoot?.querySelector('button');
    this.layout.closeMenuIfNarrow();
    button?.focus();
  }
}

import { computed, Service, signal } from '@angular/core';

export type MenuState = 'full' | 'quarter' | 'collapsed';

/**
 * In px. From this width on, the side menu is displayed next to the page. In narrower windows, it
 * covers the page.
 */
const MIN_WIDE_WIDTH = 992;

/** Controls how much of the side menu is visible. */
@Service()
export class LayoutService {
  readonly windowWidth = signal(innerWidth);
  readonly isWide = computed(() => this.windowWidth() >= MIN_WIDE_WIDTH);
  readonly menuState = signal<MenuState>('collapsed');

  constructor() {
    addEventListener('resize', () => {
      const wasWide = this.isWide();
      this.windowWidth.set(innerWidth);
      if (wasWide && !this.isWide()) this.menuState.set('collapsed');
    });
  }

  toggleMenu(state: MenuState) {
    this.menuState.set(state);
  }

  /** Opens the menu if the window has enough space for it. Otherwise, closes the menu. */
  showMenuIfWide() {
    this.menuState.set(this.isWide() ? 'full' : 'collapsed');
  }

  /** Closes a menu that covers the page, for example after the user has selected an entry. */
  closeMenuIfNarrow() {
    if (!this.isWide()) this.menuState.set('collapsed');
  }
}

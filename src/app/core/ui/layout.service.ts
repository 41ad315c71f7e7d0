import { computed, Service, signal } from '@angular/core';

export type MenuState = 'full' | 'quarter' | 'collapsed';

/** From this width on, the side menu stands beside the page. Below, it slides over it. */
const WIDE = 992;

/** How much of the side menu shows. */
@Service()
export class LayoutService {
  readonly windowWidth = signal(innerWidth);
  readonly isWide = computed(() => this.windowWidth() >= WIDE);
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

  /** Where there is room for the menu, it is open. */
  showMenuIfWide() {
    this.menuState.set(this.isWide() ? 'full' : 'collapsed');
  }

  /** After a choice the page should be seen. */
  closeMenuIfNarrow() {
    if (!this.isWide()) this.menuState.set('collapsed');
  }
}

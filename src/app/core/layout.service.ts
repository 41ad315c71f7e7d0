import { Service, signal } from '@angular/core';

export type MenuState = 'full' | 'quarter' | 'collapsed';

/** From this width on, the side menu stands beside the page. */
export const WIDE = 992;

export const menuWidths: Record<MenuState, number> = { full: 304, quarter: 95, collapsed: 0 };

/** How much of the side menu shows. */
@Service()
export class LayoutService {
  readonly menuState = signal<MenuState>('collapsed');
  readonly windowWidth = signal(innerWidth);

  constructor() {
    addEventListener('resize', () => this.windowWidth.set(innerWidth));
  }

  toggleMenu(state: MenuState) {
    this.menuState.set(state);
  }
}

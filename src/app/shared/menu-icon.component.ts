import { Component, input } from '@angular/core';
import { loadOnce } from '../core/events/load-once';

/**
 * Adds all icons to the page as inline SVG, so that `<use>` elements can refer to them by ID. If
 * these elements referred to the SVG file instead, browsers would load the file again for icons
 * that are added later.
 */
export const loadIcons = loadOnce(async () => {
  const source = await (await fetch('assets/images/svg/menus.svg')).text();
  if (!source.startsWith('<svg ')) throw new Error('The file contains no icons.');
  const holder = document.createElement('div');
  holder.hidden = true;
  holder.innerHTML = source;
  document.body.append(holder);
});

/** Icon of a menu entry, or logo of a module. tools/icons.ts combines all of them into one file. */
@Component({
  selector: 'app-menu-icon',
  template: `<svg aria-hidden="true">
    <use [attr.href]="'#' + path()" />
  </svg>`,
  styles: `
    :host {
      display: inline-block;
      flex: none;
      width: 1em;
      height: 1em;
    }
    svg {
      display: block;
      width: 100%;
      height: 100%;
      fill: currentColor;
    }
  `,
})
export class MenuIconComponent {
  /**
   * Path of the icon under assets/images/svg/. The icon must be in a folder with the name
   * main-menu, add-menu or logos.
   */
  readonly path = input.required<string>();

  constructor() {
    // If the icons can't be loaded, the next icon tries again.
    loadIcons().catch(() => undefined);
  }
}

import { Component, input } from '@angular/core';
import { loadOnce } from '../core/events/load-once';

/** Puts all icons into the page: if they pointed to the file, a browser would fetch it again for later ones. */
export const bringIcons = loadOnce(async () => {
  const source = await (await fetch('assets/images/svg/menus.svg')).text();
  if (!source.startsWith('<svg ')) throw new Error('These are no icons.');
  const holder = document.createElement('div');
  holder.hidden = true;
  holder.innerHTML = source;
  document.body.append(holder);
});

/** An icon of the menus or a module's mark. They all come in one file, which tools/icons.ts makes. */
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
  /** Its own file under assets/images/svg/, in main-menu/, add-menu/ or a folder of logos. */
  readonly path = input.required<string>();

  constructor() {
    // Where they don't come, the next icon tries again.
    bringIcons().catch(() => undefined);
  }
}

import { Component, input } from '@angular/core';

/** An icon of the menus or a module's mark. They all come in one file, which tools/icons.ts makes. */
@Component({
  selector: 'app-menu-icon',
  template: `<svg aria-hidden="true">
    <use [attr.href]="'assets/images/svg/menus.svg#' + path()" />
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
}

import { Component, input } from '@angular/core';
import { firstPageRendered } from '../events/first-page-rendered';
import { loadOnce } from '../events/load-once';

const load = loadOnce(async () => {
  await firstPageRendered();
  const { defineCustomElement } = await import('ionicons/components/ion-icon.js');
  defineCustomElement();
});

/**
 * Small version of the `ion-icon` component for the first pages. The code that draws the icons has
 * 36 kB, so it's only loaded after the first page is visible.
 */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'ion-icon',
  template: '',
  host: { '[attr.name]': 'name()', '[attr.src]': 'src()' },
})
export class LazyIcon {
  readonly name = input<string>();
  readonly src = input<string>();

  constructor() {
    // If loading fails, for example without a network, the next icon tries again.
    load().catch(() => undefined);
  }
}

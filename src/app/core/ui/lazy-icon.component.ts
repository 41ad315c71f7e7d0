import { Component, input } from '@angular/core';
import { firstPageRendered } from '../events/first-page-rendered';
import { loadOnce } from '../events/load-once';

const load = loadOnce(async () => {
  await firstPageRendered();
  const { defineCustomElement } = await import('ionicons/components/ion-icon.js');
  defineCustomElement();
});

/** `ion-icon` for what the first load has. The framework behind it, 36 kB, comes after the page that shows them. */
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
    // Without a network the next icon tries again.
    load().catch(() => undefined);
  }
}

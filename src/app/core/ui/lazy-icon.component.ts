import { Component, input } from '@angular/core';
import { firstPageRendered } from '../events/first-page-rendered';
import { loadOnce } from '../events/load-once';

const load = loadOnce(async () => {
  await firstPageRendered();
  const { defineCustomElement } = await import('ionicons/components/ion-icon.js');
  defineCustomElement();
});

/**
 * Replaces `ion-icon` in the first load. The original component, 36 kB, is loaded after the first
 * page is visible.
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

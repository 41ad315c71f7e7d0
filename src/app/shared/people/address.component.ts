import { Component, computed, input } from '@angular/core';

/**
 * Shows an email address. If it's too long for one line, it breaks before the "@" instead of within
 * a name.
 */
@Component({
  selector: 'app-address',
  template: `{{ parts()[0] }}<wbr />{{ parts()[1] }}`,
})
export class AddressComponent {
  readonly address = input<string | null>();

  protected readonly parts = computed(() => {
    const address = this.address() ?? '';
    const at = Math.max(address.lastIndexOf('@'), 0);
    return [address.slice(0, at), address.slice(at)];
  });
}

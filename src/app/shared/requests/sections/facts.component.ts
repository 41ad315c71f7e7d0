import { Component, computed, input } from '@angular/core';
import { escapeTypedAngleBrackets } from '../../../core/formats/plain-text';

export type Fact = readonly [
  label: string,
  value: string | null | undefined,
  kind?: 'markup' | 'bold',
];

export function hasValue([, value]: Fact) {
  return /\S/.test(value ?? '');
}

/**
 * Shows a list of labels and values. Facts without a value are omitted. Angular sanitizes values
 * that contain markup.
 */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- The shared styles expect a plain list.
  selector: 'dl[appFacts]',
  host: { class: 'facts' },
  template: `
    @for (fact of known(); track fact[0]) {
      <dt>{{ fact[0] }}</dt>
      @if (fact[2] === 'markup') {
        <dd class="markup" [innerHTML]="escapeTypedAngleBrackets(fact[1])"></dd>
      } @else if (fact[2] === 'bold') {
        <dd>
          <b>{{ fact[1] }}</b>
        </dd>
      } @else {
        <dd class="as-typed">{{ fact[1] }}</dd>
      }
    }
  `,
})
export class FactsComponent {
  readonly appFacts = input.required<readonly Fact[]>();
  protected readonly escapeTypedAngleBrackets = escapeTypedAngleBrackets;
  protected readonly known = computed(() => this.appFacts().filter(hasValue));
}

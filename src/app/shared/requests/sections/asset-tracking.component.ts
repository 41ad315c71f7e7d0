import { booleanAttribute, Component, computed, input, model } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import type { AssetData } from '../../../core/api/approver/request-details';

const fields = [
  { name: 'make', label: 'Make:', hint: 'Enter Make', flag: 'allowUpdateOfMake' },
  { name: 'model', label: 'Model:', hint: 'Enter Model', flag: 'allowUpdateOfModel' },
  {
    name: 'serialNumber',
    label: 'Serial Number:',
    hint: 'Enter Serial',
    flag: 'allowUpdateOfSerialNumber',
  },
] as const;

/** The thing that is handed over, with a field for what may be filled in. */
@Component({
  selector: 'app-asset-tracking',
  imports: [IonInput],
  template: `
    @if (shown(); as asset) {
      <section class="block">
        <h2>Asset Tracking:</h2>
        <ol class="route">
          <li>
            <span class="order soft">1 .</span>
            <dl class="facts">
              @for (field of fields; track field.name) {
                @if (field.name !== 'serialNumber' || asset[field.name] || asset[field.flag]) {
                  <dt>{{ field.label }}</dt>
                  <dd>
                    @if (asset[field.flag]) {
                      <ion-input
                        [attr.data-field]="field.name"
                        [attr.aria-label]="field.label"
                        [placeholder]="field.hint"
                        [value]="asset[field.name]"
                        (ionInput)="type(asset, field.name, $event.detail.value ?? '')"
                      />
                    } @else {
                      {{ asset[field.name] }}
                    }
                  </dd>
                }
              }
            </dl>
          </li>
        </ol>
      </section>
    }
  `,
  styles: `
    li:has(ion-input) {
      .facts {
        align-items: center;
      }
      .order {
        top: 0;
        line-height: var(--control);
      }
    }
  `,
})
export class AssetTrackingComponent {
  readonly asset = model<AssetData>();
  /** Shows it also without a make, for those who have to enter one. */
  readonly isWanted = input(false, { transform: booleanAttribute });

  protected readonly fields = fields;
  private typed?: AssetData;
  /** One without a make is no news, but it must not vanish while its make is being typed anew. */
  protected readonly shown = computed(() => {
    const asset = this.asset();
    return this.isWanted() || asset?.make || asset === this.typed ? asset : undefined;
  });

  protected type(asset: AssetData, name: (typeof fields)[number]['name'], text: string) {
    this.typed = { ...asset, [name]: text };
    this.asset.set(this.typed);
  }
}

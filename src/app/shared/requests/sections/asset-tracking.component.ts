import { booleanAttribute, Component, computed, input, linkedSignal, model } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import type { AssetData } from '../../../core/api/approver/request-details';

const fields = [
  {
    name: 'make',
    label: 'Make:',
    hint: 'Enter Make',
    flag: 'allowUpdateOfMake',
    need: 'makeIsRequired',
  },
  {
    name: 'model',
    label: 'Model:',
    hint: 'Enter Model',
    flag: 'allowUpdateOfModel',
    need: 'modelIsRequired',
  },
  {
    name: 'serialNumber',
    label: 'Serial Number:',
    hint: 'Enter Serial',
    flag: 'allowUpdateOfSerialNumber',
    need: 'serialIsRequired',
  },
] as const;

type Field = (typeof fields)[number]['name'];

/**
 * Section about an asset, such as a laptop, that is handed over to a user. Contains input fields
 * for the details that can be changed.
 */
@Component({
  selector: 'app-asset-tracking',
  imports: [IonInput],
  template: `
    @if (shown(); as asset) {
      <section class="block">
        <h2>Asset Tracking:</h2>
        <ol class="route">
          <li>
            <span class="order muted">1 .</span>
            <dl class="facts">
              @for (field of fields; track field.name) {
                @let isOpen = editableFields().has(field.name);
                @if (field.name !== 'serialNumber' || asset[field.name] || isOpen) {
                  <dt>{{ field.label }}</dt>
                  <dd>
                    @if (isOpen) {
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
  /**
   * Asset as stored on the server. Set this if `asset` may already contain unsent changes when the
   * page opens.
   */
  readonly stored = input<AssetData>();
  /**
   * Whether the signed-in user hands the asset over. If so, the section is displayed even if the
   * manufacturer (`make`) is missing, so that the user can enter it.
   */
  readonly isEditable = input(false, { transform: booleanAttribute });

  protected readonly fields = fields;
  private typed?: AssetData;
  /**
   * Asset without the changes that the user types. Determines which input fields are displayed, so
   * that no field disappears while the user is typing.
   */
  private readonly received = linkedSignal<AssetData | undefined, AssetData | undefined>({
    source: () => this.stored() ?? this.asset(),
    computation: (asset, former) => (asset && asset === this.typed ? former?.value : asset),
  });
  /**
   * Asset to display. If the manufacturer (`make`) is missing, the asset has no useful data yet.
   * The section is then hidden, unless the user can edit the asset.
   */
  protected readonly shown = computed(() =>
    this.isEditable() || this.received()?.make ? this.asset() : undefined,
  );
  /**
   * Names of the fields that the user can edit. If a required field is empty, it is included even
   * if the server allows no changes to it.
   */
  protected readonly editableFields = computed(() => {
    const asset = this.isEditable() ? this.received() : undefined;
    const names = fields.filter(
      ({ name, flag, need }) => asset?.[flag] || (asset?.[need] && !asset[name]?.trim()),
    );
    return new Set<Field>(names.map(({ name }) => name));
  });

  protected type(asset: AssetData, name: Field, text: string) {
    this.typed = { ...asset, [name]: text };
    this.asset.set(this.typed);
  }
}

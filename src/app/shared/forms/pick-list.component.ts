/*
 * Shows the texts of the selected options on a button, which opens a searchable list through
 * `DialogService`. The list gets its options from `load` if that is set, otherwise from `options`,
 * together with the current selection. The dialog's answer is written to `value` or `values`, from
 * which the button text is computed again. That text is looked up in `options` even when the list
 * itself came from `load`.
 */
import { booleanAttribute, Component, computed, inject, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import { DialogService } from '../../core/feedback/dialog.service';
import type { Option } from './pick-list.modal';

/**
 * Field whose value the user selects from a searchable list. With `multiple`, the selection is in
 * `values` instead of `value`.
 */
@Component({
  selector: 'app-pick-list',
  imports: [IonIcon],
  template: `
    <span aria-hidden="true"
      >{{ label() }}
      @if (isRequired()) {
        <span class="danger">&nbsp;*</span>
      }
    </span>
    <button
      class="picks"
      type="button"
      aria-haspopup="dialog"
      [disabled]="disabled()"
      [attr.aria-label]="name() + ': ' + (text() || placeholder())"
      (click)="open()"
    >
      @if (text()) {
        {{ text() }}
      } @else {
        <span class="muted">{{ placeholder() }}</span>
      }
      <ion-icon name="chevron-down-outline" aria-hidden="true" />
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
    :host > span {
      display: flex;
      align-items: center;
      height: 1.75rem;
      font-size: var(--text-s);
      font-weight: 600;
    }
    button {
      overflow-wrap: anywhere;
    }
    .muted {
      font-size: inherit;
    }
  `,
})
export class PickListComponent<Value> {
  private readonly dialogs = inject(DialogService);

  readonly label = input('');
  readonly placeholder = input('');
  readonly options = input.required<Option<Value>[]>();
  readonly disabled = input(false);
  readonly isRequired = input(false);
  readonly value = model<Value>();
  readonly multiple = input(false, { transform: booleanAttribute });
  readonly values = model<readonly Value[]>([]);
  /**
   * Loads the options each time the user opens the list, instead of `options`. If it returns
   * undefined, the list doesn't open.
   */
  readonly load = input<() => Promise<readonly Option<Value>[] | undefined>>();

  /**
   * Drops a final colon, because the template adds its own after the name: "Country: " becomes
   * "Country", read as "Country: Norway".
   */
  private readonly title = computed(() => this.label().replace(/:\s*$/, ''));
  protected readonly name = computed(() => this.title() + (this.isRequired() ? ', required' : ''));
  /**
   * Selected values without a matching option are left out. With values 2 and 9 and an option only
   * for 2, just the text of 2 appears. An empty result makes the template show the placeholder.
   */
  protected readonly text = computed(() => {
    const chosen = this.multiple() ? this.values() : [this.value()];
    const texts = chosen.map((each) => this.options().find(({ value }) => value === each)?.text);
    return texts.filter((text) => text).join(', ');
  });

  constructor() {
    addIcons({ chevronDownOutline });
  }

  protected async open() {
    const load = this.load();
    const options = load ? await load() : this.options();
    // An empty array passes this check, so the dialog then opens with an empty list.
    if (!options) return;
    const multiple = this.multiple();
    // The dialog's code is imported only when the list is opened, which is why `Option` is a
    // type-only import above.
    const data = await this.dialogs.ask<Option<Value> | Option<Value>[]>(
      this.title() || this.placeholder(),
      () => import('./pick-list.modal').then((m) => m.PickListModal),
      { heading: this.title(), options, multiple, value: this.value(), values: this.values() },
      { staysOpenOn: multiple ? ['backdrop-click'] : [] },
    );
    // An empty array is an answer too and clears `values`. After cancelling, `data` is undefined
    // and neither branch runs, so the selection stays as it was.
    if (Array.isArray(data)) this.values.set(data.map(({ value }) => value));
    else if (data) this.value.set(data.value);
  }
}

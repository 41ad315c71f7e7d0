import { Component, computed, inject, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import { DialogService } from '../../core/feedback/dialog.service';
import type { Option } from './pick-list.modal';

/** A field whose value is chosen from a list that can be searched. */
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
      [attr.aria-label]="name() + ': ' + (text() ?? placeholder())"
      (click)="open()"
    >
      @if (text()) {
        {{ text() }}
      } @else {
        <span class="soft">{{ placeholder() }}</span>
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
    .soft {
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

  /** The label without a colon of its own. */
  private readonly title = computed(() => this.label().replace(/:$/, ''));
  protected readonly name = computed(() => this.title() + (this.isRequired() ? ', required' : ''));
  protected readonly text = computed(
    () => this.options().find(({ value }) => value === this.value())?.text,
  );

  constructor() {
    addIcons({ chevronDownOutline });
  }

  protected async open() {
    const data = await this.dialogs.ask<Option<Value>>(
      this.title() || this.placeholder(),
      () => import('./pick-list.modal').then((m) => m.PickListModal),
      { heading: this.title(), options: this.options(), value: this.value() },
    );
    if (data) this.value.set(data.value);
  }
}

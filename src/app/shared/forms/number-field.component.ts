import { Component, computed, input, linkedSignal, output, signal } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';

/**
 * Field for a whole number. It's a text field, because a native number field returns an empty value
 * for invalid text, and pages treat an empty value as 0. Before sending data, pages call
 * `focusInvalidNumberField` to check all number fields.
 */
@Component({
  selector: 'app-number-field',
  imports: [IonInput],
  template: `
    <ion-input
      inputmode="numeric"
      [labelPlacement]="label() ? 'stacked' : 'start'"
      [label]="label()"
      [attr.aria-label]="name()"
      [placeholder]="placeholder()"
      [value]="text()"
      (ionInput)="type($event.detail.value ?? '')"
      (ionChange)="enter()"
    />
    @if (isWrong() && hasFinishedTyping()) {
      <small class="danger" role="alert">Whole numbers only</small>
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      min-width: 0;
    }
    :host:has(small) {
      --edge: var(--danger);
    }
    /* Takes up no space, so that the content below doesn't move when the error message appears. */
    small {
      position: absolute;
      top: 100%;
      left: 0;
      white-space: nowrap;
    }
  `,
  host: { '[class.no-number]': 'isWrong()' },
})
export class NumberFieldComponent {
  readonly label = input<string>();
  /** Accessible name of a field without a label. */
  readonly name = input<string>();
  readonly placeholder = input('');
  readonly min = input(-Infinity);
  readonly value = input<number | string>('');
  /**
   * `typed` emits on each keystroke, `entered` when the user leaves the field or presses Enter.
   * Both emit only whole numbers and the empty string.
   */
  readonly typed = output<string>();
  readonly entered = output<string>();

  private readonly inputText = computed(() => String(this.value()));
  /**
   * Text of the field without surrounding spaces. If the page sets the same number again, the
   * user's text isn't replaced.
   */
  readonly text = linkedSignal(() => this.inputText());
  readonly isWrong = computed(() => {
    const text = this.text();
    return !!text && !(/^-?\d+$/.test(text) && Number(text) >= this.min());
  });
  /** Whether the user has finished typing. Only then is the error message displayed. */
  protected readonly hasFinishedTyping = signal(false);

  protected type(text: string) {
    this.hasFinishedTyping.set(false);
    this.text.set(text.trim());
    if (!this.isWrong()) this.typed.emit(this.text());
  }

  protected enter() {
    this.hasFinishedTyping.set(true);
    if (!this.isWrong()) this.entered.emit(this.text());
  }
}

/**
 * Returns whether a number field inside the element contains invalid text. If so, shows the field's
 * error message, and focuses the field with its text selected.
 */
export function focusInvalidNumberField(page: Element) {
  const field = page.querySelector<HTMLInputElement>('.no-number input');
  // The change event shows the error message. On some phones, tapping a button doesn't take the
  // focus from the field, so the browser hasn't triggered the event yet.
  field?.dispatchEvent(new Event('change', { bubbles: true }));
  field?.focus();
  field?.select();
  return !!field;
}

import { Component, computed, input, linkedSignal, output, signal } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';

/**
 * A whole number. What is typed stays as it is, also where it is no number: a browser's own number field would
 * hold nothing then, which counts as 0. Before anything is sent, `refusesNumbers` asks for a better one.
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
    @if (isWrong() && isDone()) {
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
    /* Nothing below moves away from under the finger. */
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
  /** For a field without a label. */
  readonly name = input<string>();
  readonly placeholder = input('');
  readonly min = input(-Infinity);
  readonly value = input<number | string>('');
  /** At each keystroke, and when the field is left or Enter is pressed. Only numbers and the empty text are told. */
  readonly typed = output<string>();
  readonly entered = output<string>();

  private readonly given = computed(() => String(this.value()));
  /** What the field holds, without blanks at its ends. The same number given once more leaves it as it is. */
  readonly text = linkedSignal(() => this.given());
  readonly isWrong = computed(() => {
    const text = this.text();
    return !!text && !(/^-?\d+$/.test(text) && Number(text) >= this.min());
  });
  /** Nobody is told while still typing. */
  protected readonly isDone = signal(false);

  protected type(text: string) {
    this.isDone.set(false);
    this.text.set(text.trim());
    if (!this.isWrong()) this.typed.emit(this.text());
  }

  protected enter() {
    this.isDone.set(true);
    if (!this.isWrong()) this.entered.emit(this.text());
  }
}

/** Whether a number field in here holds no number. It takes the focus and says so, and typing replaces what it holds. */
export function refusesNumbers(page: Element) {
  const field = page.querySelector<HTMLInputElement>('.no-number input');
  // Leaving the field has told it already; on some phones a tap on a button doesn't leave it.
  field?.dispatchEvent(new Event('change', { bubbles: true }));
  field?.focus();
  field?.select();
  return !!field;
}

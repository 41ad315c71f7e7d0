import { Component, contentChild, effect, input, signal } from '@angular/core';
import { LazyIcon } from '../../core/ui/lazy-icon.component';
import { IonInput } from '@ionic/angular/ion-input';
import { addIcons } from 'ionicons';
import { eye, eyeOff } from '../../core/ui/first-icons';
import { onScreenChange } from '../../core/events/on-screen';
import { SECRET_TYPE } from './secret-type';

/**
 * Adds a button to a password field that shows or hides the password. Place one `ion-input` inside
 * it. For a secret other than the user's own password, set `autocomplete="one-time-code"`, but no
 * `type`.
 */
@Component({
  selector: 'app-show-password',
  imports: [LazyIcon],
  template: `
    <ng-content />
    @if (hasToggle()) {
      <button
        type="button"
        aria-label="Show password"
        [attr.aria-pressed]="isShown()"
        (click)="toggle()"
      >
        <ion-icon [name]="isShown() ? 'eye-off' : 'eye'" aria-hidden="true" />
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
    }
    :host:has(> button) ::ng-deep input.native-input {
      padding-inline-end: calc(var(--control) - var(--space-3));
    }
    :host:has(> button) ::ng-deep .input-clear-icon {
      margin-inline-end: calc(var(--control) - var(--space-3));
    }
    button {
      position: absolute;
      z-index: 2;
      top: 0;
      right: 0;
      display: grid;
      place-items: center;
      width: var(--control);
      height: var(--control);
      background: none;
      color: var(--ink-soft);
      font-size: 1.25rem;
    }
    :host:has(.input-label-placement-stacked) button {
      top: 1.75rem;
    }
  `,
  host: { '[class.masked]': '!isShown()' },
})
export class ShowPasswordComponent {
  private readonly field = contentChild.required(IonInput);
  readonly hasToggle = input(true);
  /**
   * Called each time before the password is shown. If it returns false, the password stays hidden.
   */
  readonly mayShow = input<() => Promise<boolean>>();
  protected readonly isShown = signal(false);

  constructor() {
    addIcons({ eye, eyeOff });
    onScreenChange(() => this.isShown.set(false));
    effect(() => {
      // By default, Ionic clears a password field when the user returns to it and starts typing.
      this.field().clearOnEdit = false;
      const isForOwnPassword = this.field().autocomplete !== 'one-time-code';
      const maskedType = isForOwnPassword ? 'password' : SECRET_TYPE;
      this.field().type = this.isShown() ? 'text' : maskedType;
    });
  }

  protected async toggle() {
    const ask = this.mayShow();
    this.isShown.set(!this.isShown() && (!ask || (await ask())));
  }
}

import { Component, contentChild, effect, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { addIcons } from 'ionicons';
import { eye, eyeOff } from '../../core/look/first-icons';

/** Around one `ion-input`: a password that can be shown. */
@Component({
  selector: 'app-show-password',
  imports: [IonIcon],
  template: `
    <ng-content />
    <button
      type="button"
      aria-label="Show password"
      [attr.aria-pressed]="isShown()"
      (click)="isShown.set(!isShown())"
    >
      <ion-icon [name]="isShown() ? 'eye-off' : 'eye'" aria-hidden="true" />
    </button>
  `,
  styles: `
    :host {
      display: block;
      position: relative;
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
})
export class ShowPasswordComponent {
  private readonly field = contentChild.required(IonInput);
  protected readonly isShown = signal(false);

  constructor() {
    addIcons({ eye, eyeOff });
    effect(() => {
      this.field().type = this.isShown() ? 'text' : 'password';
    });
  }
}

import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/** Checkbox that selects an application. Needed on tiles that can't be clicked themselves. */
@Component({
  selector: 'app-check-mark',
  imports: [IonIcon],
  template: `
    <button
      type="button"
      role="checkbox"
      [attr.aria-label]="name() || 'Unnamed application'"
      [attr.aria-checked]="checked()"
      (click)="toggled.emit(!checked())"
    >
      <ion-icon
        aria-hidden="true"
        [src]="'assets/images/svg/sso/' + (checked() ? 'checked.svg' : 'unchecked.svg')"
      />
    </button>
  `,
  styles: `
    button {
      display: grid;
      place-items: center;
      width: var(--control);
      height: var(--control);
      padding: 0;
      border-radius: 50%;
      outline-offset: -6px !important;
      background: none;
      color: var(--ink-soft);
      font-size: 24px;
    }
    [aria-checked='true'] {
      color: var(--primary);
    }
  `,
})
export class CheckMarkComponent {
  readonly name = input.required<string>();
  readonly checked = input.required<boolean>();
  readonly toggled = output<boolean>();
}

import { Component, input, model, output } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { MfaProviderId } from '../../../core/constants/mfa-providers';
import type { PickListItem } from '../../../core/constants/pick-list-items';

@Component({
  selector: 'app-code-mfa-solver',
  imports: [IonInput],
  template: `
    <ion-input
      label="Enter verification code"
      [attr.aria-label]="'Enter verification code, ' + authPickItem().title"
      labelPlacement="stacked"
      autocomplete="one-time-code"
      autocapitalize="off"
      [placeholder]="authPickItem().codePlaceHolder"
      [value]="code()"
      (ionInput)="code.set($event.detail.value ?? '')"
      (keydown.enter)="continue.emit()"
      [class.marked]="mfaProviderId() === google"
    />
    @if (mfaProviderId() === google) {
      <strong> G- </strong>
    }
  `,
  styles: `
    :host ::ng-deep .marked .native-wrapper {
      padding-left: 2.25rem;
    }
    :host {
      display: block;
      position: relative;
    }
    strong {
      position: absolute;
      bottom: 0;
      left: var(--space-3);
      line-height: var(--control);
      z-index: 2;
      pointer-events: none;
    }
  `,
})
export class CodeMfaSolverComponent {
  readonly mfaProviderId = input.required<MfaProviderId>();
  readonly authPickItem = input.required<PickListItem>();
  readonly code = model('');
  readonly continue = output();
  protected readonly google = MfaProviderId.GOOGLE_OTP;
}

import { Component, input, model, output } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import type { PickListItem } from '../../../core/constants/pick-list-items';

@Component({
  selector: 'app-rsa-mfa-solver',
  imports: [IonInput],
  template: `
    <ion-input
      label="Username:"
      labelPlacement="stacked"
      autocomplete="username"
      autocapitalize="off"
      [placeholder]="authPickItem().userNamePlaceHolder"
      [value]="rsaUserEmail()"
      (ionInput)="rsaUserEmail.set($event.detail.value ?? '')"
    />
    <ion-input
      label="Passcode:"
      labelPlacement="stacked"
      type="password"
      [clearOnEdit]="false"
      autocomplete="one-time-code"
      [placeholder]="authPickItem().codePlaceHolder"
      [value]="code()"
      (ionInput)="code.set($event.detail.value ?? '')"
      (keydown.enter)="continue.emit()"
    />
  `,
})
export class RsaMfaSolverComponent {
  readonly authPickItem = input.required<PickListItem>();
  readonly rsaUserEmail = model('');
  readonly code = model('');
  readonly continue = output();
}

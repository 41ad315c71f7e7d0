import { Component, input, model, output } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import type { PickListItem } from '../../../core/constants/pick-list-items';
import { SECRET_TYPE } from '../../../shared/forms/secret-type';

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
      class="masked"
      [type]="SECRET_TYPE"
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
  protected readonly SECRET_TYPE = SECRET_TYPE;
  readonly authPickItem = input.required<PickListItem>();
  readonly rsaUserEmail = model('');
  readonly code = model('');
  readonly continue = output();
}

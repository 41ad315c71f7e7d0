import { Component, input, model, output } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import type { PickListItem } from '../../../core/constants/pick-list-items';
import { SECRET_TYPE } from '../../../shared/forms/secret-type';

@Component({
  selector: 'app-radius-mfa-solver',
  imports: [IonInput],
  template: `
    <ion-input
      label="RADIUS Server:"
      labelPlacement="stacked"
      [readonly]="true"
      [value]="radiusTokenSystemName()"
    />
    <ion-input
      label="RADIUS Userid:"
      labelPlacement="stacked"
      [readonly]="true"
      [value]="radiusTokenSystemUserid()"
    />
    <ion-input
      label="Password:"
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
export class RadiusMfaSolverComponent {
  protected readonly SECRET_TYPE = SECRET_TYPE;
  readonly authPickItem = input.required<PickListItem>();
  readonly radiusTokenSystemName = input('');
  readonly radiusTokenSystemUserid = input('');
  readonly code = model('');
  readonly continue = output();
}

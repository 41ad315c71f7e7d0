import { Component, computed, input, model, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { MfaProviderId } from '../../../core/constants/mfa-providers';
import type { PickListItem } from '../../../core/constants/pick-list-items';
import type { DuoDevice } from '../duo-devices';

/** Lets the user select a Duo device and, for some methods, how Duo contacts it. */
@Component({
  selector: 'app-duo-mfa-solver',
  imports: [IonButton, IonInput],
  template: `
    <div class="options" role="radiogroup" aria-label="Device">
      @for (device of duoDevices(); track device.name) {
        <label class="option">
          <input
            type="radio"
            name="device"
            [checked]="device.checked"
            (change)="deviceChosen.emit(device.name)"
          />{{ device.name }}
        </label>
      }
    </div>
    @if (mfaProviderId() === choice) {
      @if (marked(); as device) {
        <div class="factors">
          @for (caption of device.type; track $index) {
            <ion-button
              fill="outline"
              (click)="
                onChangeMfaProviderId.emit({ duoId: duoDevices().indexOf(device), typeId: $index })
              "
              >{{ caption }}</ion-button
            >
          }
        </div>
      }
      <ion-input
        label="Type OTP or SMS code:"
        labelPlacement="stacked"
        autocomplete="one-time-code"
        [placeholder]="authPickItem().codePlaceHolder"
        [value]="code()"
        (ionInput)="code.set($event.detail.value ?? '')"
        (keydown.enter)="continue.emit()"
      />
    }
  `,
  styles: `
    .option {
      overflow-wrap: anywhere;
    }
    .factors {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
    }
  `,
})
export class DuoMfaSolverComponent {
  readonly mfaProviderId = input.required<MfaProviderId>();
  readonly authPickItem = input.required<PickListItem>();
  readonly duoDevices = input.required<DuoDevice[]>();
  readonly code = model('');
  readonly continue = output();
  readonly deviceChosen = output<string>();
  /** Index of the device whose button was pressed, and the index of that button. */
  readonly onChangeMfaProviderId = output<{ duoId: number; typeId: number }>();

  protected readonly choice = MfaProviderId.DUO_MULTI;
  protected readonly marked = computed(() => this.duoDevices().find(({ checked }) => checked));
}

import { Component, signal } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { SECRET_TYPE } from '../../../shared/forms/secret-type';
import { EnrollmentWidget, GENERAL_ERROR } from '../enrollment-widget';

/** Enrolls a phone number and a PIN, with which users can manage their password by phone call. */
@Component({
  selector: 'app-ivr-phone',
  imports: [IonInput],
  template: `
    <p>{{ labels().firstLabel }}</p>
    <ion-input
      type="tel"
      [label]="labels().inputLabel"
      labelPlacement="stacked"
      [disabled]="!isEditable()"
      [value]="phone()"
      (ionInput)="phone.set(trimmedText($event.detail.value))"
    />
    <!-- This hint isn't part of the field, because it would fade when the field is disabled. -->
    <p class="muted">{{ labels().secondLabel }}</p>
    <ion-input
      class="masked"
      [type]="SECRET_TYPE"
      label="PIN"
      labelPlacement="stacked"
      inputmode="numeric"
      autocomplete="one-time-code"
      [helperText]="labels().thirdLabel"
      [clearOnEdit]="isStoredPin()"
      [value]="pin()"
      (ionInput)="pin.set(trimmedText($event.detail.value))"
    />
  `,
})
export class IvrPhoneComponent extends EnrollmentWidget {
  protected readonly SECRET_TYPE = SECRET_TYPE;
  protected readonly phone = signal('');
  protected readonly pin = signal('');
  protected readonly isEditable = signal(false);
  private stored = { phone: '', pin: '' };

  protected override start() {
    this.stored = { phone: '', pin: '' };
    this.phone.set('');
    this.pin.set('');
    this.isEditable.set(false);
    this.send(this.enrollment.initiateGenericEnrollment(this.authType()), (reply) => {
      if (reply.returnCode !== 0) return this.alert(reply.resultMessage || GENERAL_ERROR);
      this.isEditable.set(!!reply.isEditable);
      this.show(reply.existingValues ?? {});
    });
  }

  /** Shows the stored values, but keeps what the user typed before they arrived. */
  private show(values: Record<string, string | null>) {
    const [phone, pin] = [values['phone'] ?? '', values['pin'] ?? ''];
    this.stored = { phone, pin };
    this.phone.update((typed) => typed || phone);
    this.pin.update((typed) => typed || pin);
  }

  /**
   * Whether the field still contains the stored PIN. If so, the first typed character replaces the
   * whole PIN, because users can't edit a PIN that they can't see.
   */
  protected isStoredPin() {
    return this.pin() === this.stored.pin;
  }

  protected onContinue() {
    const isPinNew = !this.isStoredPin();
    if (!isPinNew && this.phone() === this.stored.phone) return this.completeStep();
    const step = {
      Value: this.phone(),
      outOfBandOTPValue: isPinNew ? this.codeFromText(this.pin()) : '',
      authType: this.authType(),
    };
    this.finish(this.enrollment.validateGenericEnrollment(step));
  }
}

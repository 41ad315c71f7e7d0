/*
 * Shows a fixed explanation and one text field for the provider of the current item, and completes
 * the step on "Continue" without a request.
 */
import { Component, computed, model } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import type { EnrollmentProvider } from '../../../core/constants/enrollment-types';
import { EnrollmentWidget } from '../enrollment-widget';

const texts: Partial<Record<EnrollmentProvider, [about: string, label: string]>> = {
  'quillon-phone': [
    'When using Password Management, an authentication code can be sent to your mobile device to authenticate you.',
    'Mobile:',
  ],
  'quillon-otp': [
    'Your email address has been retrieved from your primary logon domain.',
    'Primary Email:',
  ],
};

/**
 * Explains an authentication method. "Continue" completes the step. The text in the field isn't
 * sent to the server.
 */
@Component({
  selector: 'app-generic-input',
  imports: [IonInput],
  template: `
    <p>{{ text()[0] }}</p>
    <ion-input
      [label]="text()[1]"
      labelPlacement="stacked"
      [value]="numberField()"
      (ionInput)="numberField.set(trimmedText($event.detail.value))"
    />
  `,
})
export class GenericInputComponent extends EnrollmentWidget {
  readonly numberField = model('');
  readonly codeField = model('');
  /**
   * A provider without an entry gets two empty strings, because the template reads both positions
   * of the pair.
   */
  protected readonly text = computed(
    () => texts[this.enrollmentItem().enrollmentProvider] ?? ['', ''],
  );

  /**
   * Reports return code 0 whatever the field contains, even if it is empty. As no request is sent,
   * `hasSavedStep` in the enrollment service stays as it was.
   */
  protected onContinue() {
    this.completeStep();
  }
}

import { Component, computed, signal } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { MfaProviderId } from '../../../core/constants/mfa-providers';
import { ReturnCode } from '../../../core/constants/return-codes';
import {
  EnrollmentWidget,
  serverMessageOf,
  NOT_STARTED,
  REQUIRED_STEP_MESSAGE,
  GENERAL_ERROR,
} from '../enrollment-widget';
import type { EnrollmentReply } from '../enrollment.service';

const credentialTypes: { id: MfaProviderId; text: string }[] = [
  { id: MfaProviderId.SYMANTEC_OTP, text: 'Software (mobile app) / Hardware' },
  { id: MfaProviderId.SYMANTEC_SMS, text: 'SMS' },
  { id: MfaProviderId.SYMANTEC_VOICE, text: 'Voice' },
];

/** Registers a VIP credential by its ID, and then tests it with a security code. */
@Component({
  selector: 'app-symantec-vip',
  imports: [IonInput],
  template: `
    @if (state() === 'init') {
      <div class="options" role="radiogroup" aria-label="Credential type">
        @for (choice of offeredTypes(); track choice.id) {
          <label class="option full">
            <input
              type="radio"
              name="credential-kind"
              [checked]="kind() === choice.id"
              (change)="kind.set(choice.id)"
            />
            {{ choice.text }}
          </label>
        }
      </div>
      <ion-input
        labelPlacement="stacked"
        [label]="credentialLabel()"
        [placeholder]="credentialLabel()"
        [helperText]="isSoftware() ? labels().firstLabel : labels().secondLabel"
        [value]="credential()"
        (ionInput)="credential.set(trimmedText($event.detail.value))"
      />
    } @else if (state() === 'submit') {
      <p>{{ labels().thirdLabel }}</p>
      <ion-input
        label="Security code"
        labelPlacement="stacked"
        placeholder="999 999"
        inputmode="numeric"
        autocomplete="one-time-code"
        [value]="code()"
        (ionInput)="code.set(trimmedText($event.detail.value))"
      />
    }
  `,
})
export class SymantecVipComponent extends EnrollmentWidget {
  /** Undefined until the server has started the enrollment. */
  protected readonly state = signal<'init' | 'submit' | 'validate' | undefined>(undefined);
  protected readonly kind = signal<MfaProviderId>(MfaProviderId.SYMANTEC_OTP);
  protected readonly credential = signal('');
  protected readonly code = signal('');

  protected readonly offeredTypes = computed(() =>
    credentialTypes.filter(({ id }) => this.enrollmentItem().offeredIds?.includes(id)),
  );
  protected readonly isSoftware = computed(() => this.kind() === MfaProviderId.SYMANTEC_OTP);
  protected readonly credentialLabel = computed(() =>
    this.isSoftware() ? 'Credential Id' : 'Phone number',
  );

  protected override start() {
    this.state.set(undefined);
    this.kind.set(this.offeredTypes().at(0)?.id ?? MfaProviderId.SYMANTEC_OTP);
    this.send(
      this.enrollment.initiateGenericEnrollment(MfaProviderId.SYMANTEC_OTP),
      ({ returnCode, existingValues }) =>
        this.state.set(returnCode === 0 && existingValues ? 'submit' : 'init'),
      (failure) =>
        this.showFailure(
          failure,
          serverMessageOf(failure, ReturnCode.SYMANTEC_USER_CREATION_FAIL) || NOT_STARTED,
          (text) => {
            this.alert(text);
            // Complete the step, even if it's required. Otherwise, the user couldn't reach the
            // following steps.
            this.completeStep();
          },
        ),
    );
  }

  protected onContinue() {
    if (!this.state()) this.start();
    else if (this.state() === 'init' && this.credential()) this.register();
    else if (this.state() === 'submit' && this.code()) this.validateCode();
    else if (this.enrollmentItem().required) this.alert(REQUIRED_STEP_MESSAGE);
    else this.completeStep();
  }

  private register() {
    const step = { authType: this.kind(), Value: this.credential() };
    const showResult = (reply: EnrollmentReply) => {
      if (reply.returnCode !== 0) return this.alert(reply.resultMessage || GENERAL_ERROR);
      this.congratulate(this.labels().thirdLabel ?? '');
      this.state.set('submit');
    };
    this.send(this.enrollment.submitGenericEnrollment(step), showResult, this.showFailureOrSkip);
  }

  private validateCode() {
    const step = { authType: this.kind(), Value: this.codeFromText(this.code()) };
    const finishStep = ({ returnCode, resultMessage }: EnrollmentReply) => {
      const isRight =
        returnCode === ReturnCode.SUCCESS || returnCode === ReturnCode.FACTOR_ALREADY_ENROLLED;
      if (!isRight) return this.alert(resultMessage || GENERAL_ERROR);
      this.congratulate('Success');
      this.state.set('validate');
      this.completeStep();
    };
    this.send(this.enrollment.validateGenericEnrollment(step), finishStep, this.showFailureOrSkip);
  }
}

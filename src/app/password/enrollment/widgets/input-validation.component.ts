import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { EnrollmentProvider } from '../../../core/constants/enrollment-types';
import { MfaProviderId } from '../../../core/constants/mfa-providers';
import { ReturnCode } from '../../../core/constants/return-codes';
import {
  EnrollmentWidget,
  serverMessageOf,
  NOT_STARTED,
  REQUIRED_STEP_MESSAGE,
  GENERAL_ERROR,
} from '../enrollment-widget';
import type { EnrollmentStep } from '../enrollment.service';

/** Device type that the server expects for text messages. */
const SMS_DEVICE = 11;

/**
 * Enrolls a phone number or an email address. The user confirms it by entering a code that is sent
 * there.
 */
@Component({
  selector: 'app-input-validation',
  imports: [IonButton, IonInput],
  template: `
    @if (isEnrolled()) {
      <p class="success">You are already enrolled with {{ enrollmentItem().title }}</p>
    }
    @if (isEnrolled() === false || isEditable()) {
      <p>{{ labels().firstLabel }}</p>
      <ion-input
        [label]="labels().inputLabel"
        labelPlacement="stacked"
        [type]="isPhone() ? 'tel' : 'email'"
        [autocomplete]="isPhone() ? 'tel' : 'email'"
        [value]="value()"
        (ionInput)="edit($event.detail.value)"
        (keydown.enter)="sendCode(); $event.preventDefault()"
      />
      <p class="muted">{{ labels().secondLabel }}</p>
      <ion-button
        fill="outline"
        expand="block"
        [disabled]="sending.isBusy()"
        (click)="$event.detail < 2 && sendCode()"
        >{{ labels().validationButton }}</ion-button
      >
      <p class="muted" role="status">{{ sentTo() && 'We sent a code to ' + sentTo() + '.' }}</p>
      <ion-input
        #codeField
        label="Code"
        labelPlacement="stacked"
        inputmode="numeric"
        autocomplete="one-time-code"
        [readonly]="codeToken() === ''"
        [value]="code()"
        (ionInput)="code.set(trimmedText($event.detail.value))"
      />
    }
  `,
})
export class InputValidationComponent extends EnrollmentWidget {
  /** Whether the user is already enrolled. Undefined until the server has responded. */
  protected readonly isEnrolled = signal<boolean | undefined>(undefined);
  protected readonly value = signal('');
  private storedValue = '';
  protected readonly code = signal('');
  /**
   * Token that is sent back with the code. Empty until a code was sent. Undefined if an external
   * provider sent the code, because `providerToken` is used instead.
   */
  protected readonly codeToken = signal<string | undefined>('');
  private providerToken?: string;
  protected readonly sentTo = signal('');
  private readonly codeField = viewChild<string, ElementRef<HTMLIonInputElement>>('codeField', {
    read: ElementRef,
  });

  /**
   * Whether users can change the number or address here after they have enrolled. With other
   * providers, they can change it only in the provider's application.
   */
  protected readonly isEditable = computed(() =>
    this.enrollmentItem().providerIds.some(
      (id) => id === MfaProviderId.QUILLON_OTP || id === MfaProviderId.QUILLON_EMAIL,
    ),
  );
  protected readonly isPhone = computed(() => this.labels().inputLabel === 'Mobile');

  constructor() {
    super();
    // Focus the code field after a code was sent, because the user enters that code next.
    afterRenderEffect(() => {
      if (this.sentTo()) void this.codeField()?.nativeElement.setFocus();
    });
  }

  protected override start() {
    this.isEnrolled.set(undefined);
    this.storedValue = '';
    this.value.set('');
    this.clearCode();
    this.send(
      this.enrollment.initiateGenericEnrollment(this.authType()),
      (reply) => {
        this.isEnrolled.set(!!reply.isEnrolled);
        if (reply.returnCode !== 0) return this.alert(reply.resultMessage || NOT_STARTED);
        this.storedValue = Object.values(reply.existingValues ?? {}).at(-1) ?? '';
        // Keep a value that the user typed before the response arrived.
        this.value.update((typed) => typed || this.storedValue);
      },
      (failure) => {
        this.isEnrolled.set(false);
        this.showFailure(
          failure,
          serverMessageOf(failure, ReturnCode.DUO_PREAUTH_FAILURE) || NOT_STARTED,
        );
      },
    );
  }

  /** Updates the number or address, and clears the code because it was sent to the previous one. */
  protected edit(text?: string | null) {
    this.value.set(this.trimmedText(text));
    this.clearCode();
  }

  private clearCode() {
    this.sentTo.set('');
    this.code.set('');
    this.codeToken.set('');
    this.providerToken = undefined;
  }

  protected sendCode() {
    if (!this.value()) return this.alert(`Please fill your ${this.labels().inputLabel}`);
    const isSms = this.enrollmentItem().enrollmentProvider === EnrollmentProvider.QuillonSMS;
    const step: EnrollmentStep = {
      Value: this.value(),
      authType: this.authType(),
      ...(isSms && { Device: SMS_DEVICE }),
    };
    this.send(this.enrollment.submitGenericEnrollment(step), (reply) => {
      if (reply.returnCode !== 0) return this.alert(reply.resultMessage || GENERAL_ERROR);
      // The user may have changed the number or address since the request was sent.
      if (step.Value !== this.value()) return;
      this.code.set('');
      this.sentTo.set(step.Value);
      this.codeToken.set(reply.outOfBandSessionToken);
      this.providerToken = reply.thirdPartyEnrollmentToken;
    });
  }

  protected onContinue() {
    const [value, code] = [this.value(), this.codeFromText(this.code())];
    if (value && code) {
      const step: EnrollmentStep = { Value: value, authType: this.authType() };
      const codeFields = this.codeToken()
        ? { outOfBandSessionToken: this.codeToken(), outOfBandOTPValue: code }
        : this.providerToken && {
            thirdPartyEnrollmentToken: this.providerToken,
            thirdPartyOtpValue: code,
          };
      this.finish(this.enrollment.validateGenericEnrollment({ ...step, ...codeFields }));
    } else if (this.enrollmentItem().required && !this.isEnrolled()) {
      this.alert(REQUIRED_STEP_MESSAGE);
    } else if (value && value !== this.storedValue) {
      void this.askToSkip(
        `To save ${value}, request a code and enter it. Do you want to continue without saving?`,
      );
    } else {
      this.completeStep();
    }
  }
}

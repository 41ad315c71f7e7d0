/*
 * Enrolls an authenticator app in up to three requests. `start()` asks whether the user is already
 * enrolled, `submit()` then fetches a QR code and a text key if one is needed, and `validate()`
 * runs when the user presses "Continue" with a code, or without one for Okta. The signals carry
 * the state between these requests: `isEnrolled` and the key data decide what the template shows,
 * and together with `code` they decide what "Continue" does.
 */
import { Component, computed, signal } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { EnrollmentProvider } from '../../../core/constants/enrollment-types';
import { MfaProviderId } from '../../../core/constants/mfa-providers';
import { ReturnCode } from '../../../core/constants/return-codes';
import { EnrollmentWidget, REQUIRED_STEP_MESSAGE, GENERAL_ERROR } from '../enrollment-widget';

const FAILED = 'Security code validation failed.';

/** Enrolls an authenticator app, which scans a QR code. */
@Component({
  selector: 'app-generic-qr',
  imports: [IonInput],
  template: `
    @if (isEnrolled()) {
      <p class="success">
        You are already enrolled with {{ enrollmentItem().title }}
        @if (qrCodeData()) {
          <span class="new-phone"
            >To use a new phone, scan the QR code with that phone, then enter the security code from
            the app.</span
          >
        }
      </p>
    }
    @if (!isEnrolled() || qrCodeData()) {
      @if (clearData(); as key) {
        <h3>
          {{ labels().firstLabel }} or enter the Token in the app <strong>{{ key }}</strong>:
        </h3>
      } @else {
        <h3>{{ labels().firstLabel }}:</h3>
      }
      <div class="scan">
        @if (qrCodeData()) {
          <img
            [src]="'data:image/png;base64,' + qrCodeData()"
            alt="QR code"
            width="250"
            height="250"
          />
        }
        <div>
          @if (labels().secondLabel; as label) {
            <p>{{ label }}</p>
          }
          @if (!isOkta()) {
            <ion-input
              label="Security code"
              labelPlacement="stacked"
              placeholder="999999"
              inputmode="numeric"
              autocomplete="one-time-code"
              [value]="code()"
              (ionInput)="code.set(trimmedText($event.detail.value))"
            />
          }
        </div>
      </div>
    }
  `,
  styles: `
    /* On narrow screens, the code field is above the QR code. Otherwise, users might scan the QR
       code without noticing the field below it. */
    .scan {
      display: flex;
      flex-wrap: wrap-reverse;
      gap: var(--space-4);
      align-items: center;
      justify-content: center;

      > div {
        flex: 1 1 15rem;
      }
    }
    img {
      border-radius: var(--radius);
    }
    .new-phone {
      display: block;
      color: var(--ink);
    }
    h3 {
      font: inherit;
    }
    strong {
      font-family: var(--font-code);
      overflow-wrap: anywhere;
      user-select: all;
    }
  `,
})
export class GenericQrComponent extends EnrollmentWidget {
  /**
   * Set by the first reply, or later if `submit()` learns that the factor is already enrolled. It
   * lets "Continue" complete even a required step with an empty code field, except for Okta, which
   * is still validated.
   */
  protected readonly isEnrolled = signal(false);
  protected readonly qrCodeData = signal('');
  protected readonly clearData = signal('');
  protected readonly code = signal('');
  /**
   * Okta has no code field, so an empty `code` can't mean that the user wants to skip the step.
   */
  protected readonly isOkta = computed(
    () => this.enrollmentItem().enrollmentProvider === EnrollmentProvider.Okta,
  );

  /**
   * Clears the code, the status and the key before the request, so that a new item or a retry
   * never shows the key of an earlier one.
   */
  protected override start() {
    this.code.set('');
    this.isEnrolled.set(false);
    this.showKey();
    this.send(this.enrollment.initiateGenericEnrollment(this.authType()), (reply) => {
      // Stops before `submit()`, so no key appears. "Continue" on a required step then starts
      // over.
      if (reply.returnCode !== 0) return this.alert(reply.resultMessage || GENERAL_ERROR);
      this.isEnrolled.set(!!reply.isEnrolled);
      // For Google and Microsoft, request a key even if the user is already enrolled, because they
      // may have a new phone.
      const renewable: MfaProviderId[] = [MfaProviderId.GOOGLE_OTP, MfaProviderId.MICROSOFT_OTP];
      // A user enrolled with Google still gets a new key here. A user enrolled with Okta doesn't,
      // so the template shows only the "already enrolled" text.
      if (!reply.isEnrolled || renewable.includes(this.authType())) this.submit();
    });
  }

  private submit() {
    const submission = this.enrollment.submitGenericEnrollment({ authType: this.authType() });
    this.send(submission, (reply) => {
      if (reply.returnCode === 0) return this.showKey(reply.qrCodeData, reply.clearData);
      // This code isn't an error here: it corrects the status from the first reply. The key is
      // cleared and the user counts as enrolled.
      if (reply.returnCode !== ReturnCode.FACTOR_ALREADY_ENROLLED) {
        return this.alert(reply.resultMessage || GENERAL_ERROR);
      }
      this.showKey();
      this.isEnrolled.set(true);
    });
  }

  /**
   * Without arguments, clears both values. Fields missing from a reply become empty strings in the
   * same way.
   */
  private showKey(picture = '', text = '') {
    this.qrCodeData.set(picture);
    this.clearData.set(text);
  }

  /**
   * The order of the checks matters. Reloading comes first, because a required step without any
   * key can't succeed, not even for Okta. A typed code is validated next, even if the user is
   * already enrolled, since it may belong to a new phone. For example, a required step with a
   * visible QR code and an empty field gets the "must not be blank" alert, while the same press on
   * an optional step completes it.
   */
  protected onContinue() {
    const isMissing = this.enrollmentItem().required && !this.isEnrolled();
    // The user can't enroll without a QR code or a key. If neither has loaded, request them again.
    if (isMissing && !this.code() && !this.qrCodeData() && !this.clearData()) return this.start();
    if (this.code() || this.isOkta()) return this.validate();
    if (isMissing) return this.alert('Security code field must not be blank.');
    this.completeStep();
  }

  /**
   * Validates the enrollment. Okta needs no security code, because its app confirms the scan
   * itself.
   */
  private validate() {
    const authType = this.authType();
    // `Value` is left out entirely for Okta. For other apps it is the normalized form of the typed
    // code, and the field itself keeps the user's text.
    const step = this.isOkta() ? { authType } : { authType, Value: this.codeFromText(this.code()) };
    this.send(
      this.enrollment.validateGenericEnrollment(step),
      ({ returnCode, resultMessage }) => {
        switch (returnCode) {
          case ReturnCode.SUCCESS:
          case ReturnCode.FACTOR_ALREADY_ENROLLED:
            // Reports 0 instead of the server's code. Passing on the code for "already enrolled"
            // could leave the step marked as incomplete.
            return this.completeStep();
          case ReturnCode.USER_NOT_ENROLLED:
          case ReturnCode.USER_NOT_FOUND:
            // The user hasn't scanned the QR code. With most apps, users skip an optional step by
            // leaving the code field empty. Okta has no code field, so users press "Continue"
            // without scanning.
            return this.isOkta() && !this.enrollmentItem().required
              ? this.completeStep()
              : this.alert(REQUIRED_STEP_MESSAGE);
          default:
            // With other apps, the user can correct the code, or empty the field to skip an
            // optional step. Okta users have no field to empty, so they are offered the choice in
            // a dialog.
            return this.isOkta()
              ? this.offerToSkip(resultMessage || FAILED)
              : this.alert(resultMessage || FAILED);
        }
      },
      (failure) => this.showFailure(failure, FAILED, (text) => this.offerToSkip(text)),
    );
  }
}

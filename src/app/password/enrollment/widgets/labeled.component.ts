import { Component, computed } from '@angular/core';
import { EnrollmentProvider } from '../../../core/constants/enrollment-types';
import { EnrollmentWidget } from '../enrollment-widget';

/** Explains how to enroll with an app on the phone. There is nothing to enter on this page. */
@Component({
  selector: 'app-labeled',
  template: `
    @if (isBio()) {
      <p>
        Please download the Quillon MFA mobile app to your mobile device. Using that mobile app,
        register your email address, and then complete the biometric enrollment process from the
        mobile app.
      </p>
      <p>Download the Quillon MFA mobile application from your App Store</p>
    }
  `,
})
export class LabeledComponent extends EnrollmentWidget {
  protected readonly isBio = computed(
    () => this.enrollmentItem().enrollmentProvider === EnrollmentProvider.QuillonBio,
  );

  protected onContinue() {
    this.completeStep();
  }
}

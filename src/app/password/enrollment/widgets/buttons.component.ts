/*
 * Runs the Duo step, where devices are enrolled in an outside portal and this widget only learns
 * the outcome from the server. For each new enrollment item the base class calls `start()`, whose
 * reply fills `portal` and `devices`, and these two signals decide whether the template shows the
 * device list, the two buttons or nothing. "Continue" reaches `onContinue()` through the base
 * class. It completes the step at once if devices are known, and otherwise loads the portal again
 * or asks the server whether the user is enrolled by now.
 */
import { Component, computed, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmarkOutline } from 'ionicons/icons';
import { EnrollmentProvider } from '../../../core/constants/enrollment-types';
import { MfaProviderId } from '../../../core/constants/mfa-providers';
import { ReturnCode } from '../../../core/constants/return-codes';
import {
  EnrollmentWidget,
  serverMessageOf,
  NOT_STARTED,
  GENERAL_ERROR,
} from '../enrollment-widget';
import type { SubmitReply } from '../enrollment.service';

/** Lets users enroll their devices, which they do in the provider's own portal. */
@Component({
  selector: 'app-buttons',
  imports: [IonButton, IonIcon],
  template: `
    @if (devices().length) {
      <p>You are already enrolled to Duo on the following devices:</p>
      <ul>
        @for (device of devices(); track device) {
          <li>
            <ion-icon class="success" name="checkmark-outline" aria-hidden="true" />{{ device }}
          </li>
        }
      </ul>
    } @else if (portal() !== undefined) {
      <p>{{ labels().firstLabel }}</p>
      <ion-button [color]="color()" [disabled]="!portal()" (click)="openPortal()">{{
        labels().firstButtonLabel
      }}</ion-button>
      <p>{{ labels().secondLabel }}</p>
      <ion-button
        [color]="color()"
        fill="outline"
        [disabled]="sending.isBusy()"
        (click)="verify()"
        >{{ labels().secondButtonLabel }}</ion-button
      >
    }
  `,
  styles: `
    p {
      text-align: center;
    }
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      overflow-wrap: anywhere;
    }
  `,
})
export class ButtonsComponent extends EnrollmentWidget {
  /**
   * URL of the provider's portal. Undefined until it has loaded, and empty if the user is already
   * enrolled.
   */
  protected readonly portal = signal<string | undefined>(undefined);
  /**
   * Names of the devices already enrolled. One entry is enough to replace the buttons with the
   * list and to let "Continue" complete the step without a request.
   */
  protected readonly devices = signal<string[]>([]);
  protected readonly color = computed(() =>
    this.enrollmentItem().enrollmentProvider === EnrollmentProvider.DUO ? 'success' : 'primary',
  );

  constructor() {
    super();
    addIcons({ checkmarkOutline });
  }

  /**
   * Also serves as the retry when "Continue" finds no portal. Both signals are cleared first, so
   * nothing from the previous item stays visible while the request runs.
   */
  protected override start() {
    this.portal.set(undefined);
    this.devices.set([]);
    this.send(
      this.enrollment.initiateGenericEnrollment(MfaProviderId.DUO_PUSH),
      (reply) => {
        // Leaving `portal` undefined keeps the buttons hidden and lets "Continue" on a required
        // step load it again.
        if (reply.returnCode !== 0) return this.alert(reply.resultMessage || NOT_STARTED);
        this.portal.set(reply.thirdPartyEnrollmentLink);
        // The keys are the names on display, so `{ "Phone A": "x" }` gives `["Phone A"]`. A null
        // or absent value gives an empty list.
        this.devices.set(Object.keys(reply.existingValues ?? {}));
      },
      (failure) =>
        this.showFailure(
          failure,
          serverMessageOf(failure, ReturnCode.DUO_PREAUTH_FAILURE) || NOT_STARTED,
        ),
    );
  }

  /**
   * Opens only http and https URLs. An empty or missing URL, or one with another scheme, does
   * nothing.
   */
  protected openPortal() {
    const portal = this.portal() ?? '';
    if (/^https?:/i.test(portal)) open(portal, '_blank', 'noopener');
  }

  /**
   * Only tells the user the result. The step stays open until "Continue" is pressed.
   */
  protected verify() {
    this.askWhetherEnrolled((isEnrolled) =>
      isEnrolled
        ? this.congratulate('Congratulations! You have successfully enrolled to Duo.')
        : this.sendToPortal(),
    );
  }

  protected onContinue() {
    const { required } = this.enrollmentItem();
    if (this.devices().length) return this.completeStep();
    // Users need the provider's portal to complete a required step. If its URL hasn't loaded,
    // request it again.
    if (required && this.portal() === undefined) return this.start();
    // For an optional step, "not enrolled" completes it too, which skips it. For a required step,
    // the same answer only points the user to the portal.
    this.askWhetherEnrolled(
      (isEnrolled) => (isEnrolled || !required ? this.completeStep() : this.sendToPortal()),
      (message) => this.offerToSkip(message),
    );
  }

  private sendToPortal() {
    this.alert(
      'You should complete the enrollment on Duo enrollment portal, to be able to verify.',
    );
  }

  private askWhetherEnrolled(
    next: (isEnrolled: boolean) => void,
    showError = (message: string) => this.alert(message),
  ) {
    const submission = this.enrollment.submitGenericEnrollment({
      authType: MfaProviderId.DUO_PUSH,
    });
    this.send(
      submission,
      (reply: SubmitReply) => {
        // An empty portal URL counts as enrolled even if the reply lacks `isEnrolled`. An
        // undefined one doesn't, because it only means that the URL hasn't loaded.
        if (reply.returnCode === 0) next(!!reply.isEnrolled || this.portal() === '');
        else showError(reply.error?.resultMessage || reply.resultMessage || GENERAL_ERROR);
      },
      (failure) => this.showFailure(failure, serverMessageOf(failure) || GENERAL_ERROR, showError),
    );
  }
}

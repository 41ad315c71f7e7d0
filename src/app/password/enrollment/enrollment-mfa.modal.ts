import { Component, computed, ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { addIcons } from 'ionicons';
import { logoAndroid, logoApple } from 'ionicons/icons';
import { PhoneShell } from '../../core/device/phone-shell';
import { UtilityService } from '../../core/feedback/utility.service';
import { AuthService } from '../../core/session/auth.service';
import { ENROLLMENT_TYPES, EnrollmentType } from '../../core/constants/enrollment-types';
import type { MenuEntry } from '../../core/constants/menu-items';
import type { MfaProviderId } from '../../core/constants/mfa-providers';
import { ReturnCode } from '../../core/constants/return-codes';
import { ModulesHeaderComponent } from '../../shared/headers/modules-header.component';
import { PmHeaderComponent } from '../../shared/headers/pm-header.component';
import { PageActionsComponent } from '../../shared/forms/page-actions.component';
import { GENERAL_ERROR } from './enrollment-widget';
import { EnrollmentService, type EnrollmentReply } from './enrollment.service';
import { ButtonsComponent } from './widgets/buttons.component';
import { GenericInputComponent } from './widgets/generic-input.component';
import { GenericQrComponent } from './widgets/generic-qr.component';
import { InputValidationComponent } from './widgets/input-validation.component';
import { IvrPhoneComponent } from './widgets/ivr-phone.component';
import { LabeledComponent } from './widgets/labeled.component';
import { QuestionsComponent } from './widgets/questions.component';
import { SymantecVipComponent } from './widgets/symantec-vip.component';

/** Shows the enrollment steps one after the other. Closes with `true` after the last step. */
@Component({
  selector: 'app-enrollment-mfa',
  imports: [
    ButtonsComponent,
    GenericInputComponent,
    GenericQrComponent,
    InputValidationComponent,
    IonContent,
    IonFooter,
    IonIcon,
    IvrPhoneComponent,
    LabeledComponent,
    ModulesHeaderComponent,
    PageActionsComponent,
    PmHeaderComponent,
    QuestionsComponent,
    SymantecVipComponent,
  ],
  templateUrl: './enrollment-mfa.modal.html',
  styleUrl: './enrollment-mfa.modal.scss',
})
export class EnrollmentMfaModal {
  private readonly dialog = inject(IonModalToken);
  private readonly enrollment = inject(EnrollmentService);
  private readonly utility = inject(UtilityService);
  private readonly content = viewChild.required(IonContent);
  private readonly heading = viewChild<ElementRef<HTMLElement>>('heading');
  protected readonly form = viewChild<ElementRef<HTMLFormElement>>('form');

  readonly menuEntry = input<MenuEntry>();
  readonly offeredProviders = input.required<MfaProviderId[]>();

  protected readonly EnrollmentType = EnrollmentType;
  protected readonly loggedUser = inject(AuthService).getDecodedUserData();
  /**
   * Operating system of the phone, or "web". On a phone, the link to the other system's app store
   * is hidden.
   */
  protected readonly device = inject(PhoneShell).system;
  protected readonly errorMessage = signal('');

  /**
   * Steps for the offered authentication methods, in the order of `ENROLLMENT_TYPES`. Some steps
   * enroll several methods, and appear only once.
   */
  protected readonly items = computed(() =>
    ENROLLMENT_TYPES.filter(({ providerIds }) =>
      providerIds.some((id) => this.offeredProviders().includes(id)),
    ),
  );
  protected readonly position = signal(0);
  protected readonly enrollmentItem = computed(() => this.items().at(this.position()));

  constructor() {
    addIcons({ logoAndroid, logoApple });
  }

  /**
   * Tells the widget of the current step that the user pressed "Continue". The widget then
   * validates the input, and completes the step.
   */
  protected onContinue() {
    this.enrollment.onConfirmUpdated(true);
  }

  protected backPage() {
    void this.dialog.dismiss();
  }

  protected getEnrollmentResponse({ returnCode, resultMessage }: EnrollmentReply) {
    if (returnCode === ReturnCode.AUTH_SESSION_NOT_FOUND) {
      // The enrollment session has expired. Delete its token, so that the next attempt starts a new
      // session.
      this.enrollment.authSessionToken = undefined;
      this.backPage();
      return void this.utility.displayErrorAlert(resultMessage || GENERAL_ERROR);
    }
    if (returnCode !== ReturnCode.SUCCESS) {
      return this.errorMessage.set(resultMessage || GENERAL_ERROR);
    }
    this.errorMessage.set('');
    if (this.position() === this.items().length - 1) return void this.dialog.dismiss(true);
    this.position.update((position) => position + 1);
    // The focused field disappears with the previous step, so move the focus to the heading.
    this.heading()?.nativeElement.focus({ preventScroll: true });
    void this.content().scrollToTop();
  }
}

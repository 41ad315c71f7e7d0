import { Service, signal } from '@angular/core';
import type { MfaReply } from '../../core/api/mfa-session';
import { MfaProviderId, type ProductType } from '../../core/vocabulary/mfa-providers';
import {
  devicesOf,
  factorOf,
  withFactor,
  withMark,
  type DuoDevice,
  type DuoFactor,
} from './duo-devices';
import { kinds, type MfaDecision, type MfaStep, type MfaStepReply } from './mfa-step';

const EMPTY_FIELD = 'You have to fill the field';

/** What the continue button says at first. */
const firstCaptions: Partial<Record<MfaProviderId, string>> = {
  [MfaProviderId.QUILLON_FACE]: 'Send Biometric Challenge',
  [MfaProviderId.QUILLON_VOICE]: 'Send Biometric Challenge',
  [MfaProviderId.QUILLON_MULTI]: 'Send Biometric Challenge',
  [MfaProviderId.QUILLON_FINGERPRINT]: 'Send Biometric Challenge',
  [MfaProviderId.DUO_PUSH]: 'Send Push Notification',
  [MfaProviderId.DUO_CALL]: 'Call Me',
  [MfaProviderId.OKTA_PUSH]: 'Verify Push Notification',
};

/** Knows how each method goes: what to ask first, what to answer, what a reply means. It sends nothing itself. */
@Service()
export class MfaService {
  readonly mfaProviderId = signal<MfaProviderId | undefined>(undefined);
  readonly code = signal('');
  /** From 1; 0 before the questions are opened. */
  readonly questionNumber = signal(0);
  readonly numberOfQuestions = signal(3);
  readonly questionText = signal('');
  readonly questionAnswer = signal('');
  readonly rsaUserEmail = signal('');
  readonly radiusTokenSystemName = signal('');
  readonly radiusTokenSystemUserid = signal('');
  readonly duoDevices = signal<DuoDevice[]>([]);
  readonly selectedMultiChoice = signal<DuoFactor>('none');
  /** A biometric challenge is on its way and awaits the person's word that it is done. */
  readonly confirmQuillonBio = signal(false);
  readonly continueButton = signal('');
  readonly errorMessage = signal('');

  private questionsToken?: string;
  private otpSessionToken?: string;
  /** Empty before anything was pushed, undefined when a push brought no token. */
  private pushSessionToken?: string = '';
  /** The next accepted reply is to the person's answer. */
  private submitting = false;
  private isAnswer = false;

  resetData() {
    for (const text of [this.code, this.questionAnswer, this.questionText, this.rsaUserEmail]) {
      text.set('');
    }
    this.errorMessage.set('');
    this.questionNumber.set(0);
    this.duoDevices.set([]);
    this.selectedMultiChoice.set('none');
    this.confirmQuillonBio.set(false);
    this.forgetAnswer();
  }

  private forgetAnswer() {
    this.isAnswer = false;
    this.pushSessionToken = '';
  }

  /** The first request of the method. None when the first move is the person's. */
  generateMfaData(productType?: ProductType, reset = true) {
    if (reset) this.resetData();
    this.submitting = false;
    const id = this.mfaProviderId();
    this.continueButton.set((id !== undefined && firstCaptions[id]) || 'Continue');
    return forProduct(this.firstStep(), productType);
  }

  /** The first request once more, for a code or push that came to nothing. What it was for stays on screen. */
  repeatFirstStep(text: string, productType?: ProductType) {
    const device = this.markedDevice;
    const step = this.generateMfaData(productType);
    this.chosenDevice = device;
    this.errorMessage.set(text);
    return step;
  }

  private chosenDevice = '';

  private firstStep(): MfaStep | undefined {
    const AuthenticationTypeInt = this.mfaProviderId();
    switch (this.kind) {
      case 'questions':
        return this.questionNumber()
          ? {
              AuthenticationTypeInt,
              QuestionsSessionToken: this.questionsToken,
              QuestionsCurrentQuestionId: this.questionNumber(),
              RetrieveQuestion: true,
              DesiredQuestionLocale: 'en',
            }
          : { AuthenticationTypeInt };
      case 'push':
        return this.pushStep();
      case 'app code':
        return AuthenticationTypeInt === MfaProviderId.OKTA_OTP
          ? { AuthenticationTypeInt }
          : undefined;
      case 'duo sms':
      case 'duo push':
      case 'duo choice':
        this.duoDevices.set([]);
        this.chosenDevice = '';
        return { AuthenticationTypeInt };
      case 'sent code':
        return { AuthenticationTypeInt };
      default:
        return undefined;
    }
  }

  /** What to do after a reply that the server counts as success. */
  onSuccessMFAAction(inner: MfaReply): MfaDecision | undefined {
    const reply = inner as MfaStepReply;
    switch (this.kind) {
      case 'questions':
        return this.nextQuestion(reply);
      case 'sent code':
      case 'app code':
        if (this.submitting) return 'getPickList';
        this.otpSessionToken = reply.outOfBandOTPSessionToken;
        return undefined;
      case 'biometric':
        return this.afterBiometric(reply);
      case 'push':
        if (this.pushSessionToken !== '') return 'getPickList';
        this.pushSessionToken = reply.pushNotificationSessionToken;
        this.continueButton.set('Verify Push Notification');
        return undefined;
      case 'duo push':
        if (!this.submitting) return this.showDevices(reply);
        if (this.pushSessionToken !== '') return 'getPickList';
        this.pushSessionToken = reply.pushNotificationSessionToken;
        if (this.pushSessionToken) this.continueButton.set('Verify Push Notification');
        return undefined;
      case 'duo sms':
        if (!this.duoDevices().length) return this.showDevices(reply);
        if (this.submitting) return 'getPickList';
        this.isAnswer = true;
        return undefined;
      case 'duo choice':
        if (this.selectedMultiChoice() === 'none') {
          this.getDuoDeviceList(reply);
          return undefined;
        }
        if (['phone', 'push'].includes(this.selectedMultiChoice())) {
          this.pushSessionToken = reply.pushNotificationSessionToken;
        }
        return this.afterSending();
      default:
        return undefined;
    }
  }

  private nextQuestion(reply: MfaStepReply): MfaDecision | undefined {
    if (this.isAnswer) {
      this.isAnswer = false;
      if (this.questionNumber() >= this.numberOfQuestions()) return 'getPickList';
      this.questionNumber.update((number) => number + 1);
      this.questionAnswer.set('');
      return 'postAction';
    }
    if (!this.questionNumber()) {
      this.questionNumber.set(1);
      this.questionsToken = reply.questionsSessionToken;
      this.numberOfQuestions.set(reply.questionsNumberOfEnrollmentQuestions || 1);
      return 'postAction';
    }
    this.questionText.set(reply.questionText ?? '');
    return undefined;
  }

  private afterBiometric(reply: MfaStepReply): MfaDecision | undefined {
    if (!this.confirmQuillonBio()) {
      this.confirmQuillonBio.set(true);
      return undefined;
    }
    if (!reply.authenticationPickList?.[this.mfaProviderId() ?? '']) return 'getConnectors';
    this.errorMessage.set('The biometric challenge is not satisfied');
    return undefined;
  }

  /** The first accepted reply says that something was sent, the second that the answer is right. */
  private afterSending(): MfaDecision | undefined {
    if (this.isAnswer) return 'getPickList';
    this.isAnswer = true;
    return undefined;
  }

  private showDevices(reply: MfaStepReply): MfaDecision | undefined {
    this.getDuoDeviceList(reply);
    if (this.duoDevices().length || this.kind === 'duo push') return 'getDuo';
    // Without a device the same list would be asked for again and again.
    this.errorMessage.set('No device is enrolled for this method.');
    return undefined;
  }

  getDuoDeviceList({ mobileDevicePickList }: MfaStepReply) {
    const withFactors = this.kind === 'duo choice';
    this.duoDevices.set(devicesOf(mobileDevicePickList, withFactors, this.chosenDevice));
  }

  /** The person's answer. None when something is missing, which `errorMessage` then says. */
  buildForwardMfaAction(productType?: ProductType) {
    this.submitting = true;
    this.errorMessage.set('');
    const step = this.answerStep();
    if (step && this.mfaProviderId() !== undefined && this.isDuo) {
      step.TargetMobileDevice = this.markedDevice || undefined;
    }
    return forProduct(step, productType);
  }

  private answerStep(): MfaStep | undefined {
    const AuthenticationTypeInt = this.mfaProviderId();
    switch (this.kind) {
      case 'questions':
        this.isAnswer = true;
        return {
          AuthenticationTypeInt,
          QuestionsSessionToken: this.questionsToken,
          QuestionsCurrentQuestionId: this.questionNumber(),
          QuestionsCurrentAnswer: this.questionAnswer(),
        };
      case 'biometric':
        return { AuthenticationTypeInt };
      case 'app code': {
        const needsName = AuthenticationTypeInt === MfaProviderId.RSA_OTP;
        if (!this.code() || (needsName && !this.rsaUserEmail())) return this.refuseEmptyField();
        return {
          AuthenticationTypeInt,
          TimeBasedOTPValue: this.code(),
          TokenSystemUserName: needsName ? this.rsaUserEmail() : undefined,
        };
      }
      case 'sent code':
      case 'duo sms':
        if (this.code()) return this.sentCodeStep();
        if (this.isAnswer) return this.refuseEmptyField();
        // This asks for a new code: the reply to it accepts nothing.
        this.submitting = false;
        return { AuthenticationTypeInt };
      case 'duo choice':
        return this.duoChoiceStep();
      case 'push':
      case 'duo push':
        return this.pushStep();
      default:
        return undefined;
    }
  }

  private duoChoiceStep(): MfaStep | undefined {
    const DuoAuthenticationTypeString = this.selectedMultiChoice();
    switch (DuoAuthenticationTypeString) {
      case 'none':
        return { DuoAuthenticationTypeString };
      case 'phone':
      case 'push':
        return { ...this.pushStep(), DuoAuthenticationTypeString };
      default: {
        if (!this.code()) return this.refuseEmptyField();
        if (DuoAuthenticationTypeString === 'sms') {
          return { ...this.sentCodeStep(), DuoAuthenticationTypeString };
        }
        return {
          AuthenticationTypeInt: this.mfaProviderId(),
          TimeBasedOTPValue: this.code(),
          DuoAuthenticationTypeString,
        };
      }
    }
  }

  /** One of the buttons below a Duo device: asks for an SMS, a call or a push. None when it is time to answer. */
  changeMfaProviderId(deviceIndex: number, captionIndex: number): MfaStep | undefined {
    this.submitting = true;
    const factor = factorOf(this.duoDevices()[deviceIndex]?.type[captionIndex] ?? '');
    if (factor !== this.selectedMultiChoice()) this.forgetAnswer();
    if (factor === 'mobile_otp') this.isAnswer = true;
    this.selectedMultiChoice.set(factor);
    this.duoDevices.update((devices) => withFactor(devices, factor));
    if (this.isAnswer) return undefined;
    return {
      AuthenticationTypeInt: MfaProviderId.DUO_MULTI,
      pushNotificationSessionToken: this.pushSessionToken,
      ReturnTokensForPush: true,
      TargetMobileDevice: this.markedDevice,
      duoAuthenticationTypeString: factor,
    };
  }

  /** What was sent to another device no longer counts. */
  chooseDuoDevice(name: string) {
    if (name === this.markedDevice) return;
    this.forgetAnswer();
    this.code.set('');
    this.errorMessage.set('');
    this.selectedMultiChoice.set('none');
    this.duoDevices.update((devices) => withFactor(withMark(devices, name), 'none'));
    this.continueButton.set(firstCaptions[this.mfaProviderId() ?? 0] ?? 'Continue');
  }

  private get kind() {
    const id = this.mfaProviderId();
    return id === undefined ? undefined : kinds[id];
  }

  private get isDuo() {
    const id = this.mfaProviderId() ?? 0;
    return id >= MfaProviderId.DUO_SMS && id <= MfaProviderId.DUO_MULTI;
  }

  private get markedDevice() {
    return this.duoDevices().find(({ checked }) => checked)?.name ?? '';
  }

  private pushStep(): MfaStep {
    return {
      AuthenticationTypeInt: this.mfaProviderId(),
      PushNotificationSessionToken: this.pushSessionToken,
      ReturnTokensForPush: true,
    };
  }

  private sentCodeStep(): MfaStep {
    return {
      AuthenticationTypeInt: this.mfaProviderId(),
      OutOfBandOTPValue: this.code(),
      OutOfBandOTPSessionToken: this.otpSessionToken,
    };
  }

  private refuseEmptyField() {
    this.errorMessage.set(EMPTY_FIELD);
    return undefined;
  }
}

function forProduct(step: MfaStep | undefined, productType: ProductType | undefined) {
  return step && productType ? { ...step, productType } : step;
}

import { Service, signal } from '@angular/core';
import type { MfaReply } from '../../core/api/mfa-session';
import { MfaProviderId, type ProductType } from '../../core/vocabulary/mfa-providers';
import { AppMessages } from '../../core/vocabulary/app-messages';
import { DuoDevices } from './duo-devices';
import {
  firstCaptions,
  kinds,
  type MfaDecision,
  type MfaStep,
  type MfaStepReply,
} from './mfa-step';
import { QuestionRound } from './question-round';

const EMPTY_FIELD = 'You have to fill the field';

/** Knows how each method goes: what to ask first, what to answer, what a reply means. It sends nothing itself. */
@Service()
export class MfaService {
  private readonly duo = new DuoDevices();
  private readonly questions = new QuestionRound();

  readonly mfaProviderId = signal<MfaProviderId | undefined>(undefined);
  readonly code = signal('');
  readonly questionNumber = this.questions.number;
  readonly numberOfQuestions = this.questions.count;
  readonly questionText = this.questions.text;
  readonly questionAnswer = this.questions.answer;
  readonly rsaUserEmail = signal('');
  readonly radiusTokenSystemName = signal('');
  readonly radiusTokenSystemUserid = signal('');
  readonly duoDevices = this.duo.list;
  readonly selectedMultiChoice = this.duo.factor;
  /** A biometric challenge is on its way and awaits the person's word that it is done. */
  readonly confirmQuillonBio = signal(false);
  readonly continueButton = signal('');
  readonly errorMessage = signal('');
  /** What has just been done for the person. */
  readonly news = signal('');
  /** The first request, or that for a question, has brought nothing yet. There is nothing to answer. */
  readonly awaitsFirstReply = signal(false);

  private otpSessionToken?: string;
  /** Empty before anything was pushed, undefined when a push brought no token. */
  private pushSessionToken?: string = '';
  private isCodeAskedAgain = false;
  /** The next accepted reply is to the person's answer. */
  private submitting = false;
  private isAnswer = false;

  resetData() {
    for (const text of [this.code, this.rsaUserEmail, this.errorMessage, this.news]) text.set('');
    this.questions.turnTo(0);
    this.duo.empty();
    this.duo.chosen = '';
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
    this.isCodeAskedAgain = false;
    const id = this.mfaProviderId();
    this.continueButton.set((id !== undefined && firstCaptions[id]) || 'Continue');
    const step = this.firstStep();
    this.awaitsFirstReply.set(!!step);
    return forProduct(step, productType);
  }

  /** The first request once more, for a code or push that came to nothing. `text` says why. */
  repeatFirstStep(text: string, productType?: ProductType, reset = false) {
    const { chosen } = this.duo;
    this.code.set('');
    const step = this.generateMfaData(productType, reset);
    this.duo.chosen = chosen;
    this.errorMessage.set(text);
    return step;
  }

  private firstStep(): MfaStep | undefined {
    const AuthenticationTypeInt = this.mfaProviderId();
    switch (this.kind) {
      case 'questions':
        return this.questions.fetchStep();
      case 'push':
        return this.pushStep();
      case 'app code':
        return AuthenticationTypeInt === MfaProviderId.OKTA_OTP
          ? { AuthenticationTypeInt }
          : undefined;
      case 'duo sms':
      case 'duo push':
      case 'duo choice':
        this.duo.empty();
        this.code.set('');
        this.isAnswer = false;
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
    this.awaitsFirstReply.set(false);
    switch (this.kind) {
      case 'questions':
        return this.afterQuestion(reply);
      case 'sent code':
      case 'app code':
        if (this.submitting) return 'getPickList';
        this.otpSessionToken = reply.outOfBandOTPSessionToken;
        if (this.isCodeAskedAgain) this.news.set('A new code was sent.');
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
        if (this.selectedMultiChoice() === 'none') return this.showDevices(reply);
        if (['phone', 'push'].includes(this.selectedMultiChoice())) {
          this.pushSessionToken = reply.pushNotificationSessionToken;
        }
        return this.afterSending();
      default:
        return undefined;
    }
  }

  private afterQuestion(reply: MfaStepReply) {
    const decision = this.questions.accept(reply);
    if (decision || this.questionText()) return decision;
    return this.stillAwait(AppMessages.SOMETHING_WENT_WRONG);
  }

  /** The reply lacks what was asked for. */
  private stillAwait(text: string) {
    this.awaitsFirstReply.set(true);
    this.errorMessage.set(text);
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
    if (!this.duoDevices().length && this.kind !== 'duo push') {
      return this.stillAwait('No device is enrolled for this method.');
    }
    return this.kind === 'duo choice' ? undefined : 'getDuo';
  }

  getDuoDeviceList({ mobileDevicePickList }: MfaStepReply) {
    this.duo.fill(mobileDevicePickList, this.kind === 'duo choice');
  }

  /** What "Continue" sends: the request that has brought nothing yet, or else the person's answer. */
  continueStep(productType?: ProductType) {
    if (this.awaitsFirstReply()) return this.generateMfaData(productType, false);
    const awaitsFactor = this.selectedMultiChoice() !== 'none' && !this.isAnswer;
    return awaitsFactor ? this.factorStep() : this.buildForwardMfaAction();
  }

  /** The person's answer. None when something is missing, which `errorMessage` then says. */
  buildForwardMfaAction(productType?: ProductType) {
    this.submitting = true;
    const step = this.answerStep();
    if (step && this.duo.marked) step.TargetMobileDevice = this.duo.marked;
    return forProduct(step, productType);
  }

  /** Applications show "123 456". What a RADIUS server asks for may be a password, which can have blanks. */
  private get answer() {
    const isAsTyped = this.mfaProviderId() === MfaProviderId.RADIUS_OTP;
    return isAsTyped ? this.code() : this.code().replace(/\s/g, '');
  }

  private answerStep(): MfaStep | undefined {
    const AuthenticationTypeInt = this.mfaProviderId();
    switch (this.kind) {
      case 'questions':
        return this.questions.answerStep();
      case 'biometric':
        return { AuthenticationTypeInt };
      case 'app code': {
        const needsName = AuthenticationTypeInt === MfaProviderId.RSA_OTP;
        if (!this.answer || (needsName && !this.rsaUserEmail())) return this.refuseEmptyField();
        return {
          AuthenticationTypeInt,
          TimeBasedOTPValue: this.answer,
          TokenSystemUserName: needsName ? this.rsaUserEmail() : undefined,
        };
      }
      case 'sent code':
      case 'duo sms':
        if (this.answer) return this.sentCodeStep();
        if (this.isAnswer) return this.refuseEmptyField();
        // This asks for a new code: the reply to it accepts nothing.
        this.submitting = false;
        this.isCodeAskedAgain = true;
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
        if (!this.answer) return this.refuseEmptyField();
        if (DuoAuthenticationTypeString === 'sms') {
          return { ...this.sentCodeStep(), DuoAuthenticationTypeString };
        }
        return {
          AuthenticationTypeInt: this.mfaProviderId(),
          TimeBasedOTPValue: this.answer,
          DuoAuthenticationTypeString,
        };
      }
    }
  }

  /** One of the buttons below a Duo device: asks for an SMS, a call or a push. None when it is time to answer. */
  changeMfaProviderId(deviceIndex: number, captionIndex: number): MfaStep | undefined {
    this.submitting = true;
    const factor = this.duo.factorAt(deviceIndex, captionIndex);
    if (factor !== this.selectedMultiChoice()) this.forgetAnswer();
    if (factor === 'mobile_otp') this.isAnswer = true;
    this.duo.use(factor);
    return this.isAnswer ? undefined : this.factorStep();
  }

  private factorStep(): MfaStep {
    return {
      AuthenticationTypeInt: MfaProviderId.DUO_MULTI,
      pushNotificationSessionToken: this.pushSessionToken,
      ReturnTokensForPush: true,
      TargetMobileDevice: this.duo.marked,
      duoAuthenticationTypeString: this.selectedMultiChoice(),
    };
  }

  /** What was sent to another device no longer counts. */
  chooseDuoDevice(name: string) {
    if (name === this.duo.marked) return;
    this.forgetAnswer();
    this.code.set('');
    this.errorMessage.set('');
    this.duo.choose(name);
    this.continueButton.set(firstCaptions[this.mfaProviderId() ?? 0] ?? 'Continue');
  }

  private get kind() {
    const id = this.mfaProviderId();
    return id === undefined ? undefined : kinds[id];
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
      OutOfBandOTPValue: this.answer,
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

import { Service, signal } from '@angular/core';
import type { MfaReply } from '../../core/api/mfa-session';
import type { ProductType } from '../../core/constants/mfa-providers';
import { AppMessages } from '../../core/constants/app-messages';
import { MethodSteps } from './method-steps';
import { firstCaptions, type MfaDecision, type MfaStep, type MfaStepReply } from './mfa-step';

const EMPTY_FIELD = 'You have to fill the field';

/** Takes one method from request to request: what to send next, and what a reply means. It sends nothing itself. */
@Service()
export class MfaService {
  private readonly steps = new MethodSteps();
  private readonly duo = this.steps.duo;
  private readonly questions = this.steps.questions;

  readonly mfaProviderId = this.steps.id;
  readonly code = this.steps.code;
  readonly questionNumber = this.questions.number;
  readonly numberOfQuestions = this.questions.count;
  readonly questionText = this.questions.text;
  readonly questionAnswer = this.questions.answer;
  readonly rsaUserEmail = this.steps.rsaUserEmail;
  readonly radiusTokenSystemName = signal('');
  readonly radiusTokenSystemUserid = signal('');
  readonly duoDevices = this.duo.list;
  readonly selectedMultiChoice = this.duo.factor;
  /** A biometric challenge is on its way and awaits the person's word that it is done. */
  readonly confirmQuillonBio = signal(false);
  readonly continueButton = signal('');
  readonly errorMessage = signal('');
  /** What has just been done for the person. */
  readonly statusMessage = signal('');
  /** The first request, or that for a question, has brought nothing yet. There is nothing to answer. */
  readonly awaitsFirstReply = signal(false);

  /** The next method to begin was under way before a reload, and sends once more what it had sent. */
  isReloaded = false;
  /** One was sent already, perhaps before a reload. */
  private wasCodeSent = false;
  /** The next accepted reply is to the person's answer. */
  private submitting = false;

  resetData() {
    this.steps.reset();
    for (const text of [this.errorMessage, this.statusMessage]) text.set('');
    this.confirmQuillonBio.set(false);
  }

  /** The first request of the method. None when the first move is the person's. */
  generateMfaData(productType?: ProductType, reset = true) {
    if (reset) this.resetData();
    this.submitting = false;
    this.wasCodeSent = this.isReloaded && this.steps.kind !== 'app code';
    this.isReloaded = false;
    const id = this.mfaProviderId();
    this.continueButton.set((id !== undefined && firstCaptions[id]) || 'Continue');
    const step = this.steps.firstStep();
    this.awaitsFirstReply.set(!!step);
    return withProductType(step, productType);
  }

  /** The first request once more, for a code or push that came to nothing. `text` says why. */
  repeatFirstStep(text: string, productType?: ProductType, reset = false) {
    const { preferredName } = this.duo;
    this.code.set('');
    const step = this.generateMfaData(productType, reset);
    this.duo.preferredName = preferredName;
    this.errorMessage.set(text);
    return step;
  }

  /** Requests the question again if its answer got no response, because the server may have moved on. */
  repeatQuestion(productType?: ProductType) {
    if (!this.questions.isAnswer) return undefined;
    this.questions.showQuestion(this.questionNumber());
    return this.generateMfaData(productType, false);
  }

  /** What to do after a reply that the server counts as success. */
  onSuccessMFAAction(innerResponse: MfaReply): MfaDecision | undefined {
    const reply = innerResponse as MfaStepReply;
    this.awaitsFirstReply.set(false);
    switch (this.steps.kind) {
      case 'questions':
        return this.handleQuestionReply(reply);
      case 'sent code':
      case 'app code':
        if (this.submitting) return 'getPickList';
        this.steps.otpSessionToken = reply.outOfBandOTPSessionToken;
        return this.expectCode();
      case 'biometric':
        return this.handleBiometricReply(reply);
      case 'push':
        if (this.steps.pushSessionToken !== '') return 'getPickList';
        this.steps.pushSessionToken = reply.pushNotificationSessionToken;
        this.continueButton.set('Verify Push Notification');
        return undefined;
      case 'duo push':
        if (!this.submitting) return this.showDevices(reply);
        if (this.steps.pushSessionToken !== '') return 'getPickList';
        this.steps.pushSessionToken = reply.pushNotificationSessionToken;
        if (this.steps.pushSessionToken) this.continueButton.set('Verify Push Notification');
        return undefined;
      case 'duo sms':
        if (!this.duoDevices().length) {
          // Typed before anything was sent, it is no answer, and would keep the SMS from being asked for.
          this.code.set('');
          return this.showDevices(reply);
        }
        if (this.submitting) return 'getPickList';
        this.steps.isAnswer = true;
        return this.expectCode();
      case 'duo choice':
        if (this.selectedMultiChoice() === 'none') return this.showDevices(reply);
        if (['phone', 'push'].includes(this.selectedMultiChoice())) {
          this.steps.pushSessionToken = reply.pushNotificationSessionToken;
        }
        return this.handleDuoReply();
      default:
        return undefined;
    }
  }

  private expectCode() {
    if (this.wasCodeSent) this.statusMessage.set('A new code was sent.');
    this.wasCodeSent = true;
    return undefined;
  }

  private handleQuestionReply(reply: MfaStepReply) {
    const decision = this.questions.accept(reply);
    if (decision || this.questionText()) return decision;
    return this.awaitFirstReplyAgain(AppMessages.SOMETHING_WENT_WRONG);
  }

  /** The reply lacks what was asked for. */
  private awaitFirstReplyAgain(text: string) {
    this.awaitsFirstReply.set(true);
    this.errorMessage.set(text);
    return undefined;
  }

  private handleBiometricReply(reply: MfaStepReply): MfaDecision | undefined {
    if (!this.confirmQuillonBio()) {
      this.confirmQuillonBio.set(true);
      return undefined;
    }
    if (!reply.authenticationPickList?.[this.mfaProviderId() ?? '']) return 'getConnectors';
    this.errorMessage.set('The biometric challenge is not satisfied');
    return undefined;
  }

  /** The first accepted reply says that something was sent, the second that the answer is right. */
  private handleDuoReply(): MfaDecision | undefined {
    if (this.steps.isAnswer) return 'getPickList';
    this.steps.isAnswer = true;
    return undefined;
  }

  private showDevices(reply: MfaStepReply): MfaDecision | undefined {
    this.getDuoDeviceList(reply);
    if (!this.duoDevices().length && this.steps.kind !== 'duo push') {
      return this.awaitFirstReplyAgain('No device is enrolled for this method.');
    }
    return this.steps.kind === 'duo choice' ? undefined : 'getDuo';
  }

  getDuoDeviceList({ mobileDevicePickList }: MfaStepReply) {
    this.duo.setDevices(mobileDevicePickList, this.steps.kind === 'duo choice');
  }

  /** What "Continue" sends: the request that has brought nothing yet, or else the person's answer. */
  continueStep(productType?: ProductType) {
    if (this.awaitsFirstReply()) return this.generateMfaData(productType, false);
    const awaitsFactor = this.selectedMultiChoice() !== 'none' && !this.steps.isAnswer;
    return awaitsFactor ? this.steps.factorStep() : this.buildForwardMfaAction();
  }

  /** The person's answer. None when something is missing, which `errorMessage` then says. */
  buildForwardMfaAction(productType?: ProductType) {
    // The reply to it accepts nothing then.
    this.submitting = !this.steps.requestsNewCode;
    const step = this.steps.answerStep();
    if (!step && this.steps.kind) this.errorMessage.set(EMPTY_FIELD);
    if (step && this.duo.selectedName) step.TargetMobileDevice = this.duo.selectedName;
    return withProductType(step, productType);
  }

  /** One of the buttons below a Duo device: asks for an SMS, a call or a push. None when it is time to answer. */
  changeMfaProviderId(deviceIndex: number, captionIndex: number): MfaStep | undefined {
    this.submitting = true;
    const factor = this.duo.factorAt(deviceIndex, captionIndex);
    if (factor !== this.selectedMultiChoice()) this.steps.clearAnswer();
    if (factor === 'mobile_otp') this.steps.isAnswer = true;
    this.duo.use(factor);
    return this.steps.isAnswer ? undefined : this.steps.factorStep();
  }

  /** What was sent to another device no longer counts. */
  chooseDuoDevice(name: string) {
    if (name === this.duo.selectedName) return;
    this.steps.clearAnswer();
    this.code.set('');
    this.errorMessage.set('');
    this.duo.choose(name);
    this.continueButton.set(firstCaptions[this.mfaProviderId() ?? 0] ?? 'Continue');
  }
}

function withProductType(step: MfaStep | undefined, productType: ProductType | undefined) {
  return step && productType ? { ...step, productType } : step;
}

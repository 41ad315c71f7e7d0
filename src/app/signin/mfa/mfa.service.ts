import { Service, signal } from '@angular/core';
import type { MfaReply } from '../../core/api/mfa-session';
import type { ProductType } from '../../core/constants/mfa-providers';
import { AppMessages } from '../../core/constants/app-messages';
import { MethodSteps } from './method-steps';
import { firstCaptions, type MfaDecision, type MfaStep, type MfaStepReply } from './mfa-step';

const EMPTY_FIELD = 'You have to fill the field';

/**
 * Controls the sequence of requests of an MFA method. Returns the next request and interprets the
 * response, but doesn't send anything itself.
 */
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
  /**
   * Whether a biometric challenge was sent, and the user still has to confirm that they have
   * completed it.
   */
  readonly confirmQuillonBio = signal(false);
  readonly continueButton = signal('');
  readonly errorMessage = signal('');
  /**
   * Reports that the previous method is complete, until the user selects or completes the next one.
   */
  readonly progress = signal('');
  /** Whether the last requested code was sent. False again once the method is complete. */
  readonly isCodeSent = signal(false);
  /** Whether another code was sent before the last requested one, possibly before a reload. */
  readonly isNewCode = signal(false);
  /**
   * Whether the user can't answer yet, because the server hasn't returned the data for the method
   * or the question.
   */
  readonly awaitsFirstReply = signal(false);

  /**
   * Whether the page was reloaded while the user was completing a method. The method then starts
   * again, and may send another code.
   */
  isReloaded = false;
  /**
   * Whether the last request was a follow-up request, usually with the user's answer. False if the
   * request started the method or asked for a new code.
   */
  private submitting = false;

  resetData() {
    this.steps.reset();
    this.errorMessage.set('');
    for (const flag of [this.isCodeSent, this.isNewCode, this.confirmQuillonBio]) flag.set(false);
  }

  /** Returns the first request of the method. Returns undefined if the user has to act first. */
  generateMfaData(productType?: ProductType, reset = true) {
    if (reset) this.resetData();
    this.submitting = false;
    if (this.isReloaded) this.isNewCode.set(true);
    this.isReloaded = false;
    this.awaitCode();
    const id = this.mfaProviderId();
    this.continueButton.set((id !== undefined && firstCaptions[id]) || 'Continue');
    const step = this.steps.firstStep();
    this.awaitsFirstReply.set(!!step);
    return withProductType(step, productType);
  }

  /**
   * Returns the first request of the method again, because a code or a push notification has
   * failed. `text` is the error message for the user.
   */
  repeatFirstStep(text: string, productType?: ProductType, reset = false) {
    const { preferredName } = this.duo;
    this.code.set('');
    const step = this.generateMfaData(productType, reset);
    this.duo.preferredName = preferredName;
    this.errorMessage.set(text);
    return step;
  }

  /**
   * Call this if the response to the last request is missing. If that request contained the answer
   * to a security question, returns a request that loads the current question. The server may
   * already have accepted the answer, and moved on to the next question.
   */
  repeatQuestion(productType?: ProductType) {
    if (!this.questions.isAnswer) return undefined;
    this.questions.showQuestion(this.questionNumber());
    return this.generateMfaData(productType, false);
  }

  /**
   * Processes a successful response and returns what to request next. Returns undefined if the user
   * has to act first.
   */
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
        this.isCodeSent.set(true);
        return undefined;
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
          // Remove a code that was typed before the SMS was sent. Otherwise, that code would be
          // sent instead of the request for the SMS.
          this.code.set('');
          return this.showDevices(reply);
        }
        if (this.submitting) return 'getPickList';
        this.steps.isAnswer = true;
        this.isCodeSent.set(true);
        return undefined;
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

  /** Hides the message about the previous code until the next one was sent. */
  private awaitCode() {
    if (this.isCodeSent()) this.isNewCode.set(true);
    this.isCodeSent.set(false);
  }

  private handleQuestionReply(reply: MfaStepReply) {
    const decision = this.questions.accept(reply);
    if (decision || this.questionText()) return decision;
    return this.awaitFirstReplyAgain(AppMessages.SOMETHING_WENT_WRONG);
  }

  /**
   * Shows an error if the response lacks the requested data. "Continue" then sends the same request
   * again.
   */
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

  /**
   * The first successful response means that Duo has sent a code or a notification. The second one
   * means that the user's answer is correct.
   */
  private handleDuoReply(): MfaDecision | undefined {
    if (this.steps.isAnswer) return 'getPickList';
    this.steps.isAnswer = true;
    return undefined;
  }

  private showDevices(reply: MfaStepReply): MfaDecision | undefined {
    this.getDuoDeviceList(reply);
    if (!this.duoDevices().length && this.steps.kind !== 'duo push') {
      return this.awaitFirstReplyAgain(
        'No device is set up for this method. Select another method, or contact your administrator.',
      );
    }
    return this.steps.kind === 'duo choice' ? undefined : 'getDuo';
  }

  getDuoDeviceList({ mobileDevicePickList }: MfaStepReply) {
    this.duo.setDevices(mobileDevicePickList, this.steps.kind === 'duo choice');
  }

  /**
   * Returns the request that "Continue" sends. This is usually the user's answer. If the server
   * hasn't returned the data for the method yet, this is the request for that data.
   */
  continueStep(productType?: ProductType) {
    if (this.awaitsFirstReply()) {
      // The first request may have sent a code, although its response is missing.
      this.isNewCode.set(true);
      return this.generateMfaData(productType, false);
    }
    const awaitsFactor = this.selectedMultiChoice() !== 'none' && !this.steps.isAnswer;
    return awaitsFactor ? this.steps.factorStep() : this.buildForwardMfaAction();
  }

  /**
   * Returns the request with the user's answer. If the answer is incomplete, shows an error and
   * returns undefined.
   */
  buildForwardMfaAction(productType?: ProductType) {
    // A request for a new code contains no answer, so its success doesn't mean that an answer was
    // correct.
    this.submitting = !this.steps.requestsNewCode;
    if (!this.submitting) this.awaitCode();
    const step = this.steps.answerStep();
    if (!step && this.steps.kind) this.errorMessage.set(EMPTY_FIELD);
    if (step && this.duo.selectedName) step.TargetMobileDevice = this.duo.selectedName;
    return withProductType(step, productType);
  }

  /**
   * Handles the buttons of a Duo device. Returns the request that sends the SMS or push
   * notification, or that starts the call. Returns undefined if the button submits the user's
   * answer instead, as "Verify Call" does.
   */
  changeMfaProviderId(deviceIndex: number, captionIndex: number): MfaStep | undefined {
    this.submitting = true;
    const factor = this.duo.factorAt(deviceIndex, captionIndex);
    if (factor !== this.selectedMultiChoice()) this.steps.clearAnswer();
    if (factor === 'mobile_otp') this.steps.isAnswer = true;
    this.duo.use(factor);
    return this.steps.isAnswer ? undefined : this.steps.factorStep();
  }

  /**
   * Selects a Duo device. Clears the code and the tokens of the previous device, because nothing
   * was sent to the new one yet.
   */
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

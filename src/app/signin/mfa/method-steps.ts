import { signal } from '@angular/core';
import { plainCode } from '../../core/formats/plain-code';
import { MfaProviderId } from '../../core/constants/mfa-providers';
import { DuoDevices } from './duo-devices';
import { mfaKinds, type MfaStep } from './mfa-step';
import { SecurityQuestionsStep } from './question-round';

/** What a method sends: its first request, and then the person's answer with the tokens that belong to it. */
export class MethodSteps {
  readonly id = signal<MfaProviderId | undefined>(undefined);
  readonly code = signal('');
  readonly rsaUserEmail = signal('');
  readonly duo = new DuoDevices();
  readonly questions = new SecurityQuestionsStep();

  otpSessionToken?: string;
  /** Empty before anything was pushed, undefined when a push brought no token. */
  pushSessionToken?: string = '';
  /** Duo has sent something, and it is the person's turn to answer. */
  isAnswer = false;

  get kind() {
    const id = this.id();
    return id === undefined ? undefined : mfaKinds[id];
  }

  reset() {
    for (const text of [this.code, this.rsaUserEmail]) text.set('');
    this.questions.showQuestion(0);
    this.duo.clear();
    this.duo.preferredName = '';
    this.clearAnswer();
  }

  clearAnswer() {
    this.isAnswer = false;
    this.pushSessionToken = '';
  }

  /** None when the first move is the person's. */
  firstStep(): MfaStep | undefined {
    const AuthenticationTypeInt = this.id();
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
        this.duo.clear();
        this.code.set('');
        this.isAnswer = false;
        return { AuthenticationTypeInt };
      case 'sent code':
        return { AuthenticationTypeInt };
      default:
        return undefined;
    }
  }

  /** Whoever answers with an empty field wants another code, unless Duo has just sent one. */
  get requestsNewCode() {
    const isSent = this.kind === 'sent code' || this.kind === 'duo sms';
    return isSent && !this.enteredCode && !this.isAnswer;
  }

  /** None when something is missing. */
  answerStep(): MfaStep | undefined {
    const AuthenticationTypeInt = this.id();
    switch (this.kind) {
      case 'questions':
        return this.questions.answerStep();
      case 'biometric':
        return { AuthenticationTypeInt };
      case 'app code': {
        const needsName = AuthenticationTypeInt === MfaProviderId.RSA_OTP;
        if (!this.enteredCode || (needsName && !this.rsaUserEmail())) return undefined;
        return {
          AuthenticationTypeInt,
          TimeBasedOTPValue: this.enteredCode,
          TokenSystemUserName: needsName ? this.rsaUserEmail() : undefined,
        };
      }
      case 'sent code':
      case 'duo sms':
        return this.requestsNewCode ? { AuthenticationTypeInt } : this.sentCodeStep();
      case 'duo choice':
        return this.duoStep();
      case 'push':
      case 'duo push':
        return this.pushStep();
      default:
        return undefined;
    }
  }

  /** Asks for one of the things that a Duo device can do. */
  factorStep(): MfaStep {
    return {
      AuthenticationTypeInt: MfaProviderId.DUO_MULTI,
      pushNotificationSessionToken: this.pushSessionToken,
      ReturnTokensForPush: true,
      TargetMobileDevice: this.duo.selectedName,
      duoAuthenticationTypeString: this.duo.factor(),
    };
  }

  private duoStep(): MfaStep | undefined {
    const DuoAuthenticationTypeString = this.duo.factor();
    switch (DuoAuthenticationTypeString) {
      case 'none':
        return { DuoAuthenticationTypeString };
      case 'phone':
      case 'push':
        return { ...this.pushStep(), DuoAuthenticationTypeString };
      case 'sms': {
        const step = this.sentCodeStep();
        return step && { ...step, DuoAuthenticationTypeString };
      }
      default:
        return this.enteredCode
          ? {
              AuthenticationTypeInt: this.id(),
              TimeBasedOTPValue: this.enteredCode,
              DuoAuthenticationTypeString,
            }
          : undefined;
    }
  }

  /** A RADIUS server may ask for a password, which is sent as typed. */
  private get enteredCode() {
    return this.id() === MfaProviderId.RADIUS_OTP ? this.code() : plainCode(this.code());
  }

  private pushStep(): MfaStep {
    return {
      AuthenticationTypeInt: this.id(),
      PushNotificationSessionToken: this.pushSessionToken,
      ReturnTokensForPush: true,
    };
  }

  private sentCodeStep(): MfaStep | undefined {
    return this.enteredCode
      ? {
          AuthenticationTypeInt: this.id(),
          OutOfBandOTPValue: this.enteredCode,
          OutOfBandOTPSessionToken: this.otpSessionToken,
        }
      : undefined;
  }
}

import { signal } from '@angular/core';
import { normalizeCode } from '../../core/formats/normalize-code';
import { MfaProviderId } from '../../core/constants/mfa-providers';
import { DuoDevices } from './duo-devices';
import { mfaKinds, type MfaStep } from './mfa-step';
import { SecurityQuestionsStep } from './security-questions-step';

/**
 * Builds the requests of an MFA method. The first request starts the method, and later ones contain
 * the user's answers and the matching tokens.
 */
export class MethodSteps {
  readonly id = signal<MfaProviderId | undefined>(undefined);
  readonly code = signal('');
  readonly rsaUserEmail = signal('');
  readonly duo = new DuoDevices();
  readonly questions = new SecurityQuestionsStep();

  otpSessionToken?: string;
  /**
   * Token for checking whether the user has confirmed the push notification. Empty until a
   * notification was sent, and undefined if the server then returned no token.
   */
  pushSessionToken?: string = '';
  /**
   * Whether Duo has sent a code or a notification, so that the next request contains the user's
   * answer.
   */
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

  /** Returns the first request of the method. Returns undefined if the user has to act first. */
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

  /**
   * Whether the next request asks for a new code. An empty field means that the user wants one. But
   * if Duo has already sent a code, an empty field is an error.
   */
  get requestsNewCode() {
    const isSent = this.kind === 'sent code' || this.kind === 'duo sms';
    return isSent && !this.enteredCode && !this.isAnswer;
  }

  /** Returns the request with the user's answer. Returns undefined if the answer is incomplete. */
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

  /** Returns the request for the selected factor of a Duo device, such as a call. */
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

  /** A RADIUS server may ask for a password, which must be sent exactly as the user typed it. */
  private get enteredCode() {
    return this.id() === MfaProviderId.RADIUS_OTP ? this.code() : normalizeCode(this.code());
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

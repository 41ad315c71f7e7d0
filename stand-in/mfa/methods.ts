/*
 * Plays the server's part in each multi-factor authentication method. A table maps the number of a
 * method to a function that takes one request and the user's progress, and returns a verdict.
 * Typically, a request without an answer starts the method and a later one brings the answer. What
 * must survive between the requests, the last token and the count of answers, is changed in place
 * in the progress object. Codes and push messages go to the outbox, and the accepted codes are
 * fixed values.
 */
import type { SupportedMfaProviderId } from '../../src/app/core/constants/mfa-providers.ts';
import { ReturnCode } from '../../src/app/core/constants/return-codes.ts';
import { factorsOf, isAnswer, questions } from '../data/factors.ts';
import type { Person } from '../data/person.ts';
import { outbox } from '../outbox.ts';

/**
 * Request for one step of an authentication method. The application sends such requests until the
 * user has completed the method.
 */
export interface Step {
  AuthenticationTypeInt?: number;
  QuestionsSessionToken?: string;
  QuestionsCurrentQuestionId?: number;
  QuestionsCurrentAnswer?: string;
  RetrieveQuestion?: boolean;
  TimeBasedOTPValue?: string;
  TokenSystemUserName?: string;
  OutOfBandOTPValue?: string;
  PushNotificationSessionToken?: string;
  TargetMobileDevice?: string;
  DuoAuthenticationTypeString?: string;
  /** Requests for a Duo factor spell these two names with a lowercase first letter. */
  pushNotificationSessionToken?: string;
  duoAuthenticationTypeString?: string;
}

/** State of the authentication method that a user is completing. */
export interface Progress {
  person: Person;
  method: number;
  /** Token of the last challenge, which is a set of questions, a code or a push message. */
  token: string;
  /**
   * Stores a new token in `token` and returns it, so the previous challenge no longer matches.
   */
  newToken: () => string;
  /**
   * Number of security questions answered so far, which is also the index of the next one.
   */
  answered: number;
}

export interface Verdict {
  returnCode: number;
  resultMessage?: string;
  /**
   * Set only when the whole method is completed. `takeStep` reads it and removes it from the
   * response.
   */
  isPassed?: boolean;
  [field: string]: unknown;
}

export const duoDevices = {
  'Work phone': ['push', 'sms', 'phone', 'mobile_otp'],
  'Desk phone': ['phone'],
};

const passed: Verdict = { returnCode: ReturnCode.SUCCESS, isPassed: true };
/**
 * The step went well, but the method isn't completed: the code reports success while `isPassed` is
 * absent.
 */
const underWay: Verdict = { returnCode: ReturnCode.SUCCESS };

type Method = (step: Step, progress: Progress) => Verdict;

/**
 * A request without a token starts over: it resets the count and returns a new token and the
 * number of questions. With the current token, a request either fetches the text of the next
 * question or answers it. If there are two questions, the first right answer returns `underWay`
 * and the second `passed`. A wrong answer leaves the count alone, so the same question can be
 * tried again.
 */
const securityQuestions: Method = (step, progress) => {
  const { answers } = factorsOf(progress.person.userId);
  if (step.QuestionsSessionToken === undefined) {
    progress.answered = 0;
    return {
      ...underWay,
      questionsSessionToken: progress.newToken(),
      questionsNumberOfEnrollmentQuestions: answers.length,
    };
  }
  if (step.QuestionsSessionToken !== progress.token) {
    return refused(ReturnCode.QUESTIONS_SESSION_EXPIRED, 'The questions have expired.');
  }
  const current = answers[progress.answered];
  if (step.RetrieveQuestion) return { ...underWay, questionText: questions[current.question] };
  if (!isAnswer(current, step.QuestionsCurrentAnswer)) {
    return refused(ReturnCode.QUESTIONS_INCORRECT_ANSWER, 'The answer is wrong.');
  }
  progress.answered++;
  return progress.answered === answers.length ? passed : underWay;
};

const sentCode =
  (channel: string): Method =>
  (step, progress) => {
    // Compared with undefined because an empty code is still an answer: it is refused as incorrect
    // instead of sending another message.
    if (step.OutOfBandOTPValue !== undefined) {
      return checkSentCode(step.OutOfBandOTPValue, progress);
    }
    send(progress, channel, '1234');
    return { ...underWay, outOfBandOTPSessionToken: progress.newToken() };
  };

/**
 * The code 0000 plays an expired one and is refused in any case. The code 1234 passes only if the
 * progress has a token, which means that a code was sent since the method was started.
 */
function checkSentCode(code: string, { token }: Progress) {
  if (code === '0000') return refused(ReturnCode.VOND_OTP_PIN_EXPIRED, 'The code has expired.');
  return token && code === '1234'
    ? passed
    : refused(ReturnCode.VOND_OTP_PIN_INCORRECT, 'This code is not the one that was sent.');
}

/**
 * Nothing is sent and no token is needed, so the right code passes even in the first request.
 */
const appCode: Method = ({ TimeBasedOTPValue: code }) => {
  if (code === undefined) return underWay;
  return code === '123456'
    ? passed
    : refused(ReturnCode.GOOGLE_FAILED_AUTHENTICATION, 'This code is wrong or no longer valid.');
};

/**
 * The name is needed in each request, so even the opening one without a code is refused if it is
 * missing.
 */
const tokenWithName: Method = (step, progress) =>
  step.TokenSystemUserName
    ? appCode(step, progress)
    : refused(ReturnCode.RSA_FAILED_AUTHENTICATION, 'The user name is missing.');

const radius: Method = ({ OutOfBandOTPValue: password }) => {
  if (password === undefined) return underWay;
  return password === 'radius1'
    ? passed
    : refused(ReturnCode.RADIUS_FAILED_AUTHENTICATION, 'This password is wrong.');
};

/**
 * The first request sends a push message to the phone. The second request succeeds, as if the user
 * had accepted the message.
 */
const push: Method = (step, progress) => {
  // The token is empty at first, and this test keeps an empty token in the request from counting
  // as a match. A request with an outdated token sends another message and gets a new token.
  if (progress.token && step.PushNotificationSessionToken === progress.token) return passed;
  send(progress, 'push');
  return { ...underWay, pushNotificationSessionToken: progress.newToken() };
};

/**
 * The response carries no token, so the stored one only marks that the message was sent. The next
 * request passes, provided that no other method was used in between.
 */
const biometric: Method = (_, progress) => {
  if (progress.token) return passed;
  send(progress, 'push');
  progress.newToken();
  return underWay;
};

/** Wraps a Duo method. If the request names no device, the response lists the user's devices. */
const duo =
  (method: Method): Method =>
  (step, progress) =>
    step.TargetMobileDevice
      ? method(step, progress)
      : { ...underWay, mobileDevicePickList: duoDevices };

/**
 * Without a type, or with one not listed here, the choice falls to a push message. All branches
 * share one progress object, so switching from one to another doesn't reset the token.
 */
const duoChoice: Method = (step, progress) => {
  switch (step.duoAuthenticationTypeString ?? step.DuoAuthenticationTypeString) {
    case 'sms':
      return sentCode('sms')(step, progress);
    case 'mobile_otp':
      return appCode(step, progress);
    default:
      return push(step, progress);
  }
};

/** Authentication methods by their `AuthenticationTypeInt`. */
export const methods: Partial<Record<number, Method>> = {
  0: securityQuestions,
  1: sentCode('sms'),
  2: sentCode('email'),
  3: tokenWithName,
  4: biometric,
  5: biometric,
  6: biometric,
  7: biometric,
  8: duo(sentCode('sms')),
  9: duo(push),
  10: appCode,
  11: duo(push),
  12: duo(duoChoice),
  13: appCode,
  14: sentCode('sms'),
  15: sentCode('voice'),
  16: appCode,
  17: appCode,
  18: radius,
  19: appCode,
  20: push,
  21: push,
  22: sentCode('email'),
  23: sentCode('sms'),
  25: push,
  26: appCode,
} satisfies Record<SupportedMfaProviderId, Method>;

function refused(returnCode: number, resultMessage: string): Verdict {
  return { returnCode, resultMessage };
}

/**
 * Leaving out the code selects the text of a push message.
 */
function send({ person }: Progress, channel: string, code = '') {
  const text = code ? `Your code is ${code}.` : 'Is it you who is signing in?';
  outbox().push({ to: person.email, channel, code, text, at: new Date().toISOString() });
}

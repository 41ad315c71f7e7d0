import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import { MfaProviderId, ProductType } from '../../core/constants/mfa-providers';
import type { MfaStepReply } from './mfa-step';
import { MfaService } from './mfa.service';

/** What happens in a method: a request that it makes, a reply with the decision on it, or what the person does. */
type Event =
  | { first: object | undefined }
  | { answer: object | undefined }
  | { reply: MfaStepReply; decision?: string }
  | { person: (mfa: MfaService) => void }
  | { button: string }
  | { error: string };

const devices = { Phone: ['push', 'sms', 'phone', 'mobile_otp'], Desk: ['phone'] };
const typed = (code: string) => ({ person: (mfa: MfaService) => mfa.code.set(code) });
const empty = { error: 'You have to fill the field' };

const methods: [name: string, id: MfaProviderId, events: Event[]][] = [
  [
    'asks as many questions as the server has',
    MfaProviderId.QUILLON_QUESTIONS,
    [
      { first: { AuthenticationTypeInt: 0 } },
      {
        reply: { questionsSessionToken: 'q', questionsNumberOfEnrollmentQuestions: 0 },
        decision: 'postAction',
      },
      {
        first: {
          AuthenticationTypeInt: 0,
          QuestionsSessionToken: 'q',
          QuestionsCurrentQuestionId: 1,
          RetrieveQuestion: true,
          DesiredQuestionLocale: 'en',
        },
      },
      { reply: { questionText: 'Where?' } },
      {
        answer: {
          AuthenticationTypeInt: 0,
          QuestionsSessionToken: 'q',
          QuestionsCurrentQuestionId: 1,
          QuestionsCurrentAnswer: '',
        },
      },
      { reply: {}, decision: 'getPickList' },
    ],
  ],
  [
    'sends a new code to who has none',
    MfaProviderId.QUILLON_OTP,
    [
      { first: { AuthenticationTypeInt: 1 } },
      { reply: { outOfBandOTPSessionToken: 'old' } },
      { answer: { AuthenticationTypeInt: 1 } },
      { person: (mfa) => expect(mfa.statusMessage()).toBe('') },
      { reply: { outOfBandOTPSessionToken: 'new' } },
      { person: (mfa) => expect(mfa.statusMessage()).toBe('A new code was sent.') },
      typed(' 1234 '),
      {
        answer: {
          AuthenticationTypeInt: 1,
          OutOfBandOTPValue: '1234',
          OutOfBandOTPSessionToken: 'new',
        },
      },
      { reply: {}, decision: 'getPickList' },
    ],
  ],
  [
    'needs a name beside the passcode',
    MfaProviderId.RSA_OTP,
    [
      { first: undefined },
      typed('123 456'),
      { answer: undefined },
      empty,
      { person: (mfa) => mfa.rsaUserEmail.set('anna') },
      {
        answer: {
          AuthenticationTypeInt: 3,
          TimeBasedOTPValue: '123456',
          TokenSystemUserName: 'anna',
        },
      },
    ],
  ],
  [
    'sends what a RADIUS server asks for as it was typed',
    MfaProviderId.RADIUS_OTP,
    [typed(' my word '), { answer: { AuthenticationTypeInt: 18, OutOfBandOTPValue: ' my word ' } }],
  ],
  [
    'sends a push to the first device at once',
    MfaProviderId.DUO_PUSH,
    [
      { first: { AuthenticationTypeInt: 9 } },
      { button: 'Send Push Notification' },
      { reply: { mobileDevicePickList: devices }, decision: 'getDuo' },
      {
        answer: {
          AuthenticationTypeInt: 9,
          PushNotificationSessionToken: '',
          ReturnTokensForPush: true,
          TargetMobileDevice: 'Phone',
        },
      },
      { reply: { pushNotificationSessionToken: 'p' } },
      { button: 'Verify Push Notification' },
      { reply: {}, decision: 'getPickList' },
    ],
  ],
  [
    'keeps its caption when a push brings no token',
    MfaProviderId.DUO_CALL,
    [
      { first: { AuthenticationTypeInt: 11 } },
      { reply: { mobileDevicePickList: {} }, decision: 'getDuo' },
      {
        answer: {
          AuthenticationTypeInt: 11,
          PushNotificationSessionToken: '',
          ReturnTokensForPush: true,
        },
      },
      { reply: {} },
      { button: 'Call Me' },
      { reply: {}, decision: 'getPickList' },
    ],
  ],
  [
    'stops where there is no device for the SMS',
    MfaProviderId.DUO_SMS,
    [{ first: { AuthenticationTypeInt: 8 } }, { reply: {} }],
  ],
  [
    'asks for the SMS, though somebody types before the devices have come',
    MfaProviderId.DUO_SMS,
    [
      { first: { AuthenticationTypeInt: 8 } },
      typed('12'),
      { reply: { mobileDevicePickList: devices }, decision: 'getDuo' },
      { answer: { AuthenticationTypeInt: 8, TargetMobileDevice: 'Phone' } },
    ],
  ],
  [
    'takes the code of an SMS, whichever device has it',
    MfaProviderId.DUO_SMS,
    [
      { first: { AuthenticationTypeInt: 8 } },
      { reply: { mobileDevicePickList: devices }, decision: 'getDuo' },
      { answer: { AuthenticationTypeInt: 8, TargetMobileDevice: 'Phone' } },
      { reply: {} },
      { person: (mfa) => mfa.chooseDuoDevice('Desk') },
      typed('1234'),
      {
        answer: {
          AuthenticationTypeInt: 8,
          OutOfBandOTPValue: '1234',
          TargetMobileDevice: 'Desk',
        },
      },
      { reply: {}, decision: 'getPickList' },
    ],
  ],
  [
    'sends an SMS to another device, and says so',
    MfaProviderId.DUO_SMS,
    [
      { first: { AuthenticationTypeInt: 8 } },
      { reply: { mobileDevicePickList: devices }, decision: 'getDuo' },
      { answer: { AuthenticationTypeInt: 8, TargetMobileDevice: 'Phone' } },
      { reply: {} },
      {
        person: (mfa) => {
          expect(mfa.statusMessage()).toBe('');
          mfa.chooseDuoDevice('Desk');
        },
      },
      { answer: { AuthenticationTypeInt: 8, TargetMobileDevice: 'Desk' } },
      { reply: {} },
      { person: (mfa) => expect(mfa.statusMessage()).toBe('A new code was sent.') },
    ],
  ],
  [
    'calls a device, then asks for the outcome',
    MfaProviderId.DUO_MULTI,
    [
      { first: { AuthenticationTypeInt: 12 } },
      { reply: { mobileDevicePickList: devices } },
      {
        person: (mfa) =>
          expect(mfa.changeMfaProviderId(0, 2)).toEqual({
            AuthenticationTypeInt: 12,
            pushNotificationSessionToken: '',
            ReturnTokensForPush: true,
            TargetMobileDevice: 'Phone',
            duoAuthenticationTypeString: 'phone',
          }),
      },
      { reply: { pushNotificationSessionToken: 'p' } },
      {
        person: (mfa) => {
          expect(mfa.duoDevices()[0].type[2]).toBe('Verify Call');
          expect(mfa.changeMfaProviderId(0, 2)).toBeUndefined();
        },
      },
      {
        answer: {
          AuthenticationTypeInt: 12,
          PushNotificationSessionToken: 'p',
          ReturnTokensForPush: true,
          DuoAuthenticationTypeString: 'phone',
          TargetMobileDevice: 'Phone',
        },
      },
      { reply: {}, decision: 'getPickList' },
    ],
  ],
  [
    'takes a code of the device, but not an empty one',
    MfaProviderId.DUO_MULTI,
    [
      { first: { AuthenticationTypeInt: 12 } },
      { reply: { mobileDevicePickList: devices } },
      { person: (mfa) => expect(mfa.changeMfaProviderId(0, 3)).toBeUndefined() },
      { answer: undefined },
      empty,
      typed('123456'),
      {
        answer: {
          AuthenticationTypeInt: 12,
          TimeBasedOTPValue: '123456',
          DuoAuthenticationTypeString: 'mobile_otp',
          TargetMobileDevice: 'Phone',
        },
      },
      { reply: {}, decision: 'getPickList' },
    ],
  ],
  [
    'repeats a push with the token that it holds',
    MfaProviderId.PING_PUSH,
    [
      { reply: { pushNotificationSessionToken: 'p' } },
      {
        person: (mfa) =>
          expect(mfa.repeatFirstStep('Again.')).toMatchObject({
            PushNotificationSessionToken: 'p',
          }),
      },
      { error: 'Again.' },
    ],
  ],
  [
    'asks again for an SMS of Duo that was never sent',
    MfaProviderId.DUO_MULTI,
    [
      { reply: { mobileDevicePickList: devices } },
      {
        person: (mfa) => {
          const request = mfa.changeMfaProviderId(0, 1);
          expect(request).toMatchObject({ duoAuthenticationTypeString: 'sms' });
          expect(mfa.continueStep()).toEqual(request);
        },
      },
    ],
  ],
  [
    'believes the server, not the person, that a challenge is done',
    MfaProviderId.QUILLON_FACE,
    [
      { first: undefined },
      { button: 'Send Biometric Challenge' },
      { answer: { AuthenticationTypeInt: 4 } },
      { reply: {} },
      { answer: { AuthenticationTypeInt: 4 } },
      { reply: { authenticationPickList: { 4: true } } },
      { error: 'The biometric challenge is not satisfied' },
      { answer: { AuthenticationTypeInt: 4 } },
      { reply: { authenticationPickList: { 1: true } }, decision: 'getConnectors' },
    ],
  ],
];

describe('a method', () => {
  let mfa: MfaService;

  beforeEach(() => (mfa = TestBed.inject(MfaService)));

  it.each(methods)('%s', (_, id, events) => {
    mfa.mfaProviderId.set(id);
    mfa.resetData();
    for (const event of events) {
      if ('first' in event) expect(mfa.generateMfaData(undefined, false)).toEqual(event.first);
      if ('answer' in event) expect(mfa.buildForwardMfaAction()).toEqual(event.answer);
      if ('reply' in event) expect(mfa.onSuccessMFAAction(event.reply)).toBe(event.decision);
      if ('person' in event) event.person(mfa);
      if ('button' in event) expect(mfa.continueButton()).toBe(event.button);
      if ('error' in event) expect(mfa.errorMessage()).toBe(event.error);
    }
  });

  it('names the product in its first requests only', () => {
    mfa.mfaProviderId.set(MfaProviderId.QUILLON_OTP);
    const productType = ProductType.HELP_DESK;
    expect(mfa.generateMfaData(productType)).toEqual({ AuthenticationTypeInt: 1, productType });
    expect(mfa.buildForwardMfaAction()).toEqual({ AuthenticationTypeInt: 1 });
    mfa.mfaProviderId.set(MfaProviderId.GOOGLE_OTP);
    expect(mfa.generateMfaData(productType)).toBeUndefined();
  });
});

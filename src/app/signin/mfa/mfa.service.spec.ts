import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import { MfaProviderId, ProductType } from '../../core/constants/mfa-providers';
import type { MfaStepReply } from './mfa-step';
import { MfaService } from './mfa.service';

/**
 * An event in the sequence of an MFA method. `first` and `answer` are expected requests. `reply` is
 * a response with the expected decision, and `person` is an action of the user.
 */
type Event =
  | { first: object | undefined }
  | { answer: object | undefined }
  | { reply: MfaStepReply; decision?: string }
  | { person: (mfa: MfaService) => void }
  | { button: string }
  | { sentCode: 'none' | 'first' | 'new' }
  | { error: string };

const devices = { Phone: ['push', 'sms', 'phone', 'mobile_otp'], Desk: ['phone'] };
const typed = (code: string) => ({ person: (mfa: MfaService) => mfa.code.set(code) });
const empty = { error: 'You have to fill the field' };

const methods: [name: string, id: MfaProviderId, events: Event[]][] = [
  [
    'asks at least one security question',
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
    'requests a new code if the field is empty',
    MfaProviderId.QUILLON_OTP,
    [
      { first: { AuthenticationTypeInt: 1 } },
      { reply: { outOfBandOTPSessionToken: 'old' } },
      { sentCode: 'first' },
      { answer: { AuthenticationTypeInt: 1 } },
      { sentCode: 'none' },
      { reply: { outOfBandOTPSessionToken: 'new' } },
      { sentCode: 'new' },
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
    'reports a new code if the response to the first request was lost',
    MfaProviderId.QUILLON_OTP,
    [
      { first: { AuthenticationTypeInt: 1 } },
      { person: (mfa) => expect(mfa.continueStep()).toEqual({ AuthenticationTypeInt: 1 }) },
      { reply: {} },
      { sentCode: 'new' },
    ],
  ],
  [
    'requires a user name in addition to the passcode',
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
    'sends a RADIUS password exactly as it was typed',
    MfaProviderId.RADIUS_OTP,
    [typed(' my word '), { answer: { AuthenticationTypeInt: 18, OutOfBandOTPValue: ' my word ' } }],
  ],
  [
    'immediately sends a push notification to the first device',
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
    'keeps the button label if the response to a push has no token',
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
    'stops if there is no device for the SMS',
    MfaProviderId.DUO_SMS,
    [{ first: { AuthenticationTypeInt: 8 } }, { reply: {} }],
  ],
  [
    'requests the SMS even if the user types before the devices have loaded',
    MfaProviderId.DUO_SMS,
    [
      { first: { AuthenticationTypeInt: 8 } },
      typed('12'),
      { reply: { mobileDevicePickList: devices }, decision: 'getDuo' },
      { answer: { AuthenticationTypeInt: 8, TargetMobileDevice: 'Phone' } },
    ],
  ],
  [
    'accepts the code of an SMS even if another device is selected',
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
    'sends an SMS to another device, and reports it as a new code',
    MfaProviderId.DUO_SMS,
    [
      { first: { AuthenticationTypeInt: 8 } },
      { reply: { mobileDevicePickList: devices }, decision: 'getDuo' },
      { answer: { AuthenticationTypeInt: 8, TargetMobileDevice: 'Phone' } },
      { reply: {} },
      { sentCode: 'first' },
      { person: (mfa) => mfa.chooseDuoDevice('Desk') },
      { answer: { AuthenticationTypeInt: 8, TargetMobileDevice: 'Desk' } },
      { reply: {} },
      { sentCode: 'new' },
    ],
  ],
  [
    'calls a device, and then requests the outcome',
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
    'accepts a code from the device, but not an empty one',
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
    'repeats a push notification with the existing token',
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
    'requests an SMS from Duo again if it was never sent',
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
    'is complete only when the server confirms the biometric challenge',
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

describe('an MFA method', () => {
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
      if ('sentCode' in event) {
        const sentCode = mfa.isNewCode() ? 'new' : 'first';
        expect(mfa.isCodeSent() ? sentCode : 'none').toBe(event.sentCode);
      }
      if ('error' in event) expect(mfa.errorMessage()).toBe(event.error);
    }
  });

  it('sends the product type only with the first request', () => {
    mfa.mfaProviderId.set(MfaProviderId.QUILLON_OTP);
    const productType = ProductType.HELP_DESK;
    expect(mfa.generateMfaData(productType)).toEqual({ AuthenticationTypeInt: 1, productType });
    expect(mfa.buildForwardMfaAction()).toEqual({ AuthenticationTypeInt: 1 });
    mfa.mfaProviderId.set(MfaProviderId.GOOGLE_OTP);
    expect(mfa.generateMfaData(productType)).toBeUndefined();
  });
});

import type { MfaReply } from '../../core/api/mfa-session';
import {
  MfaProviderId,
  type ProductType,
  type SupportedMfaProviderId,
} from '../../core/constants/mfa-providers';

/**
 * Body of a request that is sent while the user completes an MFA method. Fields without a value are
 * omitted.
 */
export interface MfaStep {
  AuthenticationTypeInt?: MfaProviderId;
  QuestionsSessionToken?: string;
  QuestionsCurrentQuestionId?: number;
  RetrieveQuestion?: boolean;
  DesiredQuestionLocale?: string;
  QuestionsCurrentAnswer?: string;
  TimeBasedOTPValue?: string;
  TokenSystemUserName?: string;
  OutOfBandOTPValue?: string;
  OutOfBandOTPSessionToken?: string;
  PushNotificationSessionToken?: string;
  ReturnTokensForPush?: boolean;
  DuoAuthenticationTypeString?: string;
  TargetMobileDevice?: string;
  productType?: ProductType;
  /** Requests for a Duo factor need these two fields with a lowercase first letter. */
  pushNotificationSessionToken?: string;
  duoAuthenticationTypeString?: string;
}

/** Response to an MFA request, with the fields that only some methods use. */
export interface MfaStepReply extends MfaReply {
  questionsSessionToken?: string;
  questionsNumberOfEnrollmentQuestions?: number;
  questionText?: string;
  outOfBandOTPSessionToken?: string;
  pushNotificationSessionToken?: string;
  /** Supported factors by device name. */
  mobileDevicePickList?: Record<string, string[]>;
}

/** What to request after a successful response. */
export type MfaDecision = 'postAction' | 'getPickList' | 'getConnectors' | 'getDuo';

/**
 * Methods of the same kind send the same sequence of requests. For "sent code", the server sends
 * the code to the user. For "app code", an app or a hardware token displays it.
 */
export type MfaKind =
  | 'questions'
  | 'sent code'
  | 'app code'
  | 'push'
  | 'biometric'
  | 'duo sms'
  | 'duo push'
  | 'duo choice';

export const mfaKinds: Partial<Record<MfaProviderId, MfaKind>> = {
  [MfaProviderId.QUILLON_QUESTIONS]: 'questions',
  [MfaProviderId.QUILLON_OTP]: 'sent code',
  [MfaProviderId.QUILLON_EMAIL]: 'sent code',
  [MfaProviderId.RSA_OTP]: 'app code',
  [MfaProviderId.QUILLON_FACE]: 'biometric',
  [MfaProviderId.QUILLON_VOICE]: 'biometric',
  [MfaProviderId.QUILLON_MULTI]: 'biometric',
  [MfaProviderId.QUILLON_FINGERPRINT]: 'biometric',
  [MfaProviderId.DUO_SMS]: 'duo sms',
  [MfaProviderId.DUO_PUSH]: 'duo push',
  [MfaProviderId.DUO_OTP]: 'app code',
  [MfaProviderId.DUO_CALL]: 'duo push',
  [MfaProviderId.DUO_MULTI]: 'duo choice',
  [MfaProviderId.GOOGLE_OTP]: 'app code',
  [MfaProviderId.SYMANTEC_SMS]: 'sent code',
  [MfaProviderId.SYMANTEC_VOICE]: 'sent code',
  [MfaProviderId.SYMANTEC_OTP]: 'app code',
  // The user can choose between several kinds of credentials, but all of them provide a code.
  [MfaProviderId.SYMANTEC_MULTI]: 'app code',
  [MfaProviderId.RADIUS_OTP]: 'sent code',
  [MfaProviderId.OKTA_OTP]: 'app code',
  [MfaProviderId.OKTA_PUSH]: 'push',
  [MfaProviderId.PING_PUSH]: 'push',
  [MfaProviderId.PING_EMAIL]: 'sent code',
  [MfaProviderId.PING_SMS]: 'sent code',
  [MfaProviderId.RSA_PUSH]: 'push',
  [MfaProviderId.MICROSOFT_OTP]: 'app code',
} satisfies Record<SupportedMfaProviderId, MfaKind>;

/** Initial label of the main button, for methods where it isn't "Continue". */
export const firstCaptions: Partial<Record<MfaProviderId, string>> = {
  [MfaProviderId.QUILLON_FACE]: 'Send Biometric Challenge',
  [MfaProviderId.QUILLON_VOICE]: 'Send Biometric Challenge',
  [MfaProviderId.QUILLON_MULTI]: 'Send Biometric Challenge',
  [MfaProviderId.QUILLON_FINGERPRINT]: 'Send Biometric Challenge',
  [MfaProviderId.DUO_PUSH]: 'Send Push Notification',
  [MfaProviderId.DUO_CALL]: 'Call Me',
  [MfaProviderId.OKTA_PUSH]: 'Verify Push Notification',
};

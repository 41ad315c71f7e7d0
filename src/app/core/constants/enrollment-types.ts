import { environment } from '../../../settings/environment';
import { MfaProviderId } from './mfa-providers';

export const EnrollmentProvider = {
  QuillonQuestions: 'quillon-questions',
  QuillonBio: 'quillon-bio',
  QuillonEmail: 'quillon-email',
  QuillonSMS: 'quillon-phone',
  QuillonOtp: 'quillon-otp',
  Okta: 'okta',
  RSA: 'rsa',
  DUO: 'duo',
  Google: 'google',
  Symantec: 'symantec',
  Radius: 'radius',
  PingId: 'ping-id',
  PingSms: 'ping-sms',
  PingEmail: 'ping-email',
  Fido2: 'fido-2',
  Microsoft: 'microsoft',
  IVRPhone: 'ivr',
} as const;
export type EnrollmentProvider = (typeof EnrollmentProvider)[keyof typeof EnrollmentProvider];

/** Kinds of forms in which users enroll an authentication method. */
export const EnrollmentType = {
  Questions: 'question',
  /** Only a text. Users enroll in an app. */
  Labeled: 'labeled',
  /** A field that isn't sent to the server, so this form can't enroll users. */
  GenericInput: 'generic-input',
  /** A phone number or email address, and the code that is sent there. */
  InputWithValidation: 'input-validation',
  /** A code from an app or a hardware token. If the server sends a QR code, it's displayed. */
  GenericQR: 'generic-qr',
  /** A link to the provider's enrollment portal. */
  ButtonsValidation: 'buttons',
  SymantecVip: 'symantec-vip',
  /** Has no form. Duo uses `ButtonsValidation`. */
  Duo: 'duo',
  IVRPhone: 'ivr-phone',
} as const;
export type EnrollmentType = (typeof EnrollmentType)[keyof typeof EnrollmentType];

export interface EnrollmentLabels {
  firstLabel?: string;
  secondLabel?: string;
  thirdLabel?: string;
  inputLabel?: string;
  validationButton?: string;
  firstButtonLabel?: string;
  secondButtonLabel?: string;
}

export interface EnrollmentItem {
  /** Whether the user must enroll this method. False until the user's data has loaded. */
  required: boolean;
  /**
   * Those of the `providerIds` that the server offers to this user. Undefined until the user's data
   * has loaded.
   */
  offeredIds?: MfaProviderId[];
  /**
   * IDs that the server uses for this authentication method. Enrollment requests contain the first
   * ID.
   */
  providerIds: MfaProviderId[];
  enrollmentType: Exclude<EnrollmentType, typeof EnrollmentType.Duo>;
  enrollmentProvider: EnrollmentProvider;
  pic25px: string;
  title: string;
  /** Links to the provider's app in the app stores. */
  linkIos?: string;
  linkAndroid?: string;
}

const email: EnrollmentLabels = {
  firstLabel:
    'When using Password Management, an authentication code can be sent to your email to authenticate you.',
  secondLabel:
    "If you have modified these authentication settings, then you must validate before continuing. After clicking 'Send Validation Code Now', enter the code sent to you to validate that you received it.",
  inputLabel: 'Email Address',
  validationButton: 'Send Validation Code Now',
};
const phone: EnrollmentLabels = {
  firstLabel:
    'When using Password Management, an authentication code can be sent to your mobile to authenticate you.',
  secondLabel:
    "If you have modified these authentication settings, then you must validate before continuing. After clicking 'Send me a SMS', enter the code sent to you to validate that you received it.",
  inputLabel: 'Mobile',
  validationButton: 'Send me a SMS',
};
const qrCode: EnrollmentLabels = {
  firstLabel: 'Scan the QR Code',
  secondLabel: 'Validation is required, after scanning the QR code add here the security code',
};
const added =
  'Your credential was successfully added to your account. Please perform an authentication test to ensure everything works!';

export const EnrollmentProviderLabels: Partial<Record<EnrollmentProvider, EnrollmentLabels>> = {
  'quillon-email': { ...email },
  'ping-email': { ...email },
  'quillon-phone': { ...phone },
  'ping-sms': { ...phone },
  okta: {
    firstLabel: 'Scan QR code in Okta Verify app and press Continue',
    secondLabel: 'Download Okta Verify from your App Store',
  },
  google: { ...qrCode },
  'ping-id': { ...qrCode },
  microsoft: { ...qrCode },
  'fido-2': { firstLabel: 'Scan the QR Code' },
  symantec: {
    firstLabel:
      'If you are using the mobile app just add the credential ID Example.: SYMC 9999 9999.',
    secondLabel:
      'If you are registering an SMS or Voice credential, the credential Id is your phone number including the country code. Example: 18003334444.',
    thirdLabel: added,
  },
  duo: {
    firstLabel: 'Please go to DUO Security enrollment portal.',
    secondLabel: 'then',
    thirdLabel: added,
    firstButtonLabel: 'Go to Enrollment Portal',
    secondButtonLabel: 'Verify Enrollment',
  },
  ivr: {
    firstLabel:
      'We need to collect the following information to enable the telephone interface for you:',
    secondLabel: 'Your Office Phone Number is used as your ID to the phone interface',
    thirdLabel:
      'Enter a numerical PIN. This PIN authenticates you when accessing Password Management through the phone interface.',
    inputLabel: 'Mobile',
  },
};

function item(
  title: string,
  enrollmentProvider: EnrollmentProvider,
  enrollmentType: EnrollmentItem['enrollmentType'],
  pic25px: string,
  providerIds: MfaProviderId[] = [],
): EnrollmentItem {
  return {
    required: false,
    providerIds,
    enrollmentType,
    enrollmentProvider,
    pic25px,
    title,
    ...environment.storeLinks[enrollmentProvider],
  };
}

const [own, ping] = ['QuillonOTP25x.svg', 'PingIdentity25x.svg'];

/** The authentication methods that users can enroll, in display order. */
export const ENROLLMENT_TYPES: EnrollmentItem[] = [
  item('Quillon Questions', 'quillon-questions', 'question', own, [
    MfaProviderId.QUILLON_QUESTIONS,
  ]),
  item('Quillon SMS', 'quillon-phone', 'input-validation', own, [MfaProviderId.QUILLON_OTP]),
  item('Quillon Email', 'quillon-email', 'input-validation', own, [MfaProviderId.QUILLON_EMAIL]),
  item('Quillon OTP', 'quillon-otp', 'generic-input', own),
  item('Quillon Bio', 'quillon-bio', 'labeled', own, [
    MfaProviderId.QUILLON_FINGERPRINT,
    MfaProviderId.QUILLON_FACE,
  ]),
  item('Duo', 'duo', 'buttons', 'DUO25x.svg', [
    MfaProviderId.DUO_SMS,
    MfaProviderId.DUO_PUSH,
    MfaProviderId.DUO_CALL,
  ]),
  item('Ping ID Push', 'ping-id', 'generic-qr', ping, [MfaProviderId.PING_PUSH]),
  item('Ping ID Email', 'ping-email', 'input-validation', ping, [MfaProviderId.PING_EMAIL]),
  item('Ping ID SMS', 'ping-sms', 'input-validation', ping, [MfaProviderId.PING_SMS]),
  item('Google Authenticator', 'google', 'generic-qr', 'GoogleAuth25x.svg', [
    MfaProviderId.GOOGLE_OTP,
  ]),
  item('Microsoft Auth', 'microsoft', 'generic-qr', 'MicrosoftAuth25x.svg', [
    MfaProviderId.MICROSOFT_OTP,
  ]),
  item('Fido 2', 'fido-2', 'buttons', 'fido225x.svg'),
  item('Okta', 'okta', 'generic-qr', 'OktaVerify25x.svg', [
    MfaProviderId.OKTA_PUSH,
    MfaProviderId.OKTA_OTP,
  ]),
  item('VIP Access', 'symantec', 'symantec-vip', 'SymantecVIP25x.svg', [
    MfaProviderId.SYMANTEC_OTP,
    MfaProviderId.SYMANTEC_SMS,
    MfaProviderId.SYMANTEC_MULTI,
    MfaProviderId.SYMANTEC_VOICE,
  ]),
  item('IVR Phone', 'ivr', 'ivr-phone', own, [MfaProviderId.IVR_PHONE]),
];

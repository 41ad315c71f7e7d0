import { MfaProviderId } from './mfa-providers';

/** How an authentication method is displayed. */
export interface PickListItem {
  id: MfaProviderId;
  /** Icon for lists. */
  pic25px: string;
  /** Icon above the method's form. */
  pic65px: string;
  title: string;
  /** May contain HTML that emphasizes a word. */
  description: string;
  /** Empty if the user doesn't enter a code. */
  codePlaceHolder: string;
  userNamePlaceHolder?: string;
}

const rsa = 'Authenticate with <strong>RSA SecureID</strong> in order to complete this action.';
const biometric = 'You will need to satisfy the biometric challenge in your Quillon MFA app';
const duo = 'Authenticate with Duo in order to complete this action.';
const symantec = 'Authenticate with Symantec VIP in order to complete this action.';

const items: Record<
  Exclude<MfaProviderId, typeof MfaProviderId.IVR_PHONE>,
  Omit<PickListItem, 'id'>
> = {
  [MfaProviderId.QUILLON_QUESTIONS]: {
    title: 'Quillon Questions',
    pic25px: 'QuillonOTP25x.svg',
    pic65px: 'QuillonOTP65x.svg',
    description:
      'You will need to answer the security question you have configured for your account',
    codePlaceHolder: '',
  },
  [MfaProviderId.QUILLON_OTP]: {
    title: 'Quillon SMS',
    pic25px: 'QuillonOTP25x.svg',
    pic65px: 'GenericOTPSMS65x.svg',
    description: 'Use <strong>SMS One Time Password (OTP)</strong> to verify your identity',
    codePlaceHolder: 'Enter Passcode...',
  },
  [MfaProviderId.QUILLON_EMAIL]: {
    title: 'Quillon Email',
    pic25px: 'QuillonOTP25x.svg',
    pic65px: 'GenericOTPemail65x.svg',
    description: 'Use <strong>email One Time Password (OTP)</strong> to verify your identity',
    codePlaceHolder: 'Enter the 4-digit code',
  },
  [MfaProviderId.RSA_OTP]: {
    title: 'RSA SecurID',
    pic25px: 'RSASecurID25x.svg',
    pic65px: 'RSASecurID65x.svg',
    description: rsa,
    codePlaceHolder: 'Enter Passcode...',
    userNamePlaceHolder: 'Enter RSA username...',
  },
  [MfaProviderId.QUILLON_FACE]: {
    title: 'Quillon Face',
    pic25px: 'QuillonOTP25x.svg',
    pic65px: 'QuillonOTP65x.svg',
    description: biometric,
    codePlaceHolder: '',
  },
  [MfaProviderId.QUILLON_VOICE]: {
    title: 'Quillon Voice',
    pic25px: 'QuillonOTP25x.svg',
    pic65px: 'QuillonOTP65x.svg',
    description: biometric,
    codePlaceHolder: '',
  },
  [MfaProviderId.QUILLON_MULTI]: {
    title: 'Quillon Your Choice (Face, Voice, or Fingerprint)',
    pic25px: 'QuillonOTP25x.svg',
    pic65px: 'QuillonOTP65x.svg',
    description: biometric,
    codePlaceHolder: '',
  },
  [MfaProviderId.QUILLON_FINGERPRINT]: {
    title: 'Quillon Fingerprint',
    pic25px: 'QuillonOTP25x.svg',
    pic65px: 'QuillonOTP65x.svg',
    description: biometric,
    codePlaceHolder: '',
  },
  [MfaProviderId.DUO_SMS]: {
    title: 'Duo SMS',
    pic25px: 'DUO25x.svg',
    pic65px: 'DUO65x.svg',
    description: duo,
    codePlaceHolder: 'Enter Passcode...',
  },
  [MfaProviderId.DUO_PUSH]: {
    title: 'Duo Push',
    pic25px: 'DUO25x.svg',
    pic65px: 'DUO65x.svg',
    description: duo,
    codePlaceHolder: '',
  },
  [MfaProviderId.DUO_OTP]: {
    title: 'Duo Mobile OTP',
    pic25px: 'DUO25x.svg',
    pic65px: 'DUO65x.svg',
    description: duo,
    codePlaceHolder: 'Enter Passcode...',
  },
  [MfaProviderId.DUO_CALL]: {
    title: 'Duo Phone Call',
    pic25px: 'DUO25x.svg',
    pic65px: 'DUO65x.svg',
    description: duo,
    codePlaceHolder: '',
  },
  [MfaProviderId.DUO_MULTI]: {
    title: 'Duo User Choice',
    pic25px: 'DUO25x.svg',
    pic65px: 'DUO65x.svg',
    description: duo,
    codePlaceHolder: 'Enter Passcode...',
  },
  [MfaProviderId.GOOGLE_OTP]: {
    title: 'Google Authenticator',
    pic25px: 'GoogleAuth25x.svg',
    pic65px: 'GoogleAuth65x.svg',
    description: 'Use <strong>Google Auth</strong> to verify your identity',
    codePlaceHolder: 'Enter the 6-digit code',
  },
  [MfaProviderId.SYMANTEC_SMS]: {
    title: 'Symantec SMS',
    pic25px: 'SymantecVIP25x.svg',
    pic65px: 'SymantecVIP65x.svg',
    description: symantec,
    codePlaceHolder: 'Enter Passcode...',
  },
  [MfaProviderId.SYMANTEC_VOICE]: {
    title: 'Symantec Voice',
    pic25px: 'SymantecVIP25x.svg',
    pic65px: 'SymantecVIP65x.svg',
    description: symantec,
    codePlaceHolder: 'Enter Passcode...',
  },
  [MfaProviderId.SYMANTEC_OTP]: {
    title: 'Symantec OTP',
    pic25px: 'SymantecVIP25x.svg',
    pic65px: 'SymantecVIP65x.svg',
    description: symantec,
    codePlaceHolder: 'Enter Passcode...',
  },
  [MfaProviderId.SYMANTEC_MULTI]: {
    title: 'Symantec User Choice',
    pic25px: 'SymantecVIP25x.svg',
    pic65px: 'SymantecVIP65x.svg',
    description: symantec,
    codePlaceHolder: 'Enter Passcode...',
  },
  [MfaProviderId.RADIUS_OTP]: {
    title: 'RADIUS',
    pic25px: 'Radius25x.svg',
    pic65px: 'Radius65x.svg',
    description: 'Authenticate with <strong>Radius</strong> in order to complete this action.',
    codePlaceHolder: 'Enter Password...',
  },
  [MfaProviderId.OKTA_OTP]: {
    title: 'Okta Verify OTP',
    pic25px: 'OktaVerify25x.svg',
    pic65px: 'OktaVerify65x.svg',
    description: 'Authenticate with <strong>Okta OTP</strong> in order to complete this action.',
    codePlaceHolder: 'Enter Passcode ...',
  },
  [MfaProviderId.OKTA_PUSH]: {
    title: 'Okta Verify Push',
    pic25px: 'OktaVerify25x.svg',
    pic65px: 'OktaVerify65x.svg',
    description: 'Authenticate with <strong>Okta PUSH</strong> in order to complete this action.',
    codePlaceHolder: '',
  },
  [MfaProviderId.PING_PUSH]: {
    title: 'PingID Push',
    pic25px: 'PingIdentity25x.svg',
    pic65px: 'PingIdentity65x.svg',
    description: 'Authenticate with <strong>Ping PUSH</strong> in order to complete this action.',
    codePlaceHolder: 'Enter Passcode ...',
  },
  [MfaProviderId.PING_EMAIL]: {
    title: 'PingID Email',
    pic25px: 'PingIdentity25x.svg',
    pic65px: 'PingIdentity65x.svg',
    description: 'Authenticate with <strong>Ping Email</strong> in order to complete this action.',
    codePlaceHolder: 'Enter Passcode ...',
  },
  [MfaProviderId.PING_SMS]: {
    title: 'PingID SMS',
    pic25px: 'PingIdentity25x.svg',
    pic65px: 'PingIdentity65x.svg',
    description: 'Authenticate with <strong>Ping OTP</strong> in order to complete this action.',
    codePlaceHolder: 'Enter Passcode ...',
  },
  [MfaProviderId.FIDO2_WEB]: {
    title: 'FIDO2 WebAuthn',
    pic25px: 'fido225x.svg',
    pic65px: 'fido265x.svg',
    description:
      'Authenticate with <strong>FIDO2 WebAuthn</strong> in order to complete this action.',
    codePlaceHolder: 'Enter Passcode...',
  },
  [MfaProviderId.RSA_PUSH]: {
    title: 'RSA Approve',
    pic25px: 'RSASecurID25x.svg',
    pic65px: 'RSASecurID65x.svg',
    description: rsa,
    codePlaceHolder: 'Enter Passcode...',
    userNamePlaceHolder: 'Enter RSA username...',
  },
  [MfaProviderId.MICROSOFT_OTP]: {
    title: 'Microsoft Authenticator',
    pic25px: 'MicrosoftAuth25x.svg',
    pic65px: 'MicrosoftAuth65x.svg',
    description: 'Use <strong>Microsoft Authenticator</strong> to verify your identity',
    codePlaceHolder: 'Enter the 6-digit code',
  },
};

/** Sorted by ID. To find the row of a method, compare its `id`. */
export const PICK_LIST_ITEMS = Object.entries(items).map(([id, item]): PickListItem => ({
  id: Number(id) as MfaProviderId,
  ...item,
}));

/**
 * Authentication types, as numbered by the server. The server's lists of authentication methods use
 * these numbers as keys. "Quillon" is the company that makes Passgate, so `QUILLON_QUESTIONS`, for
 * example, are Passgate's own security questions. The other names are those of other vendors.
 */
export const MfaProviderId = {
  QUILLON_QUESTIONS: 0,
  QUILLON_OTP: 1,
  QUILLON_EMAIL: 2,
  RSA_OTP: 3,
  QUILLON_FACE: 4,
  QUILLON_VOICE: 5,
  QUILLON_MULTI: 6,
  QUILLON_FINGERPRINT: 7,
  DUO_SMS: 8,
  DUO_PUSH: 9,
  DUO_OTP: 10,
  DUO_CALL: 11,
  DUO_MULTI: 12,
  GOOGLE_OTP: 13,
  SYMANTEC_SMS: 14,
  SYMANTEC_VOICE: 15,
  SYMANTEC_OTP: 16,
  SYMANTEC_MULTI: 17,
  RADIUS_OTP: 18,
  OKTA_OTP: 19,
  OKTA_PUSH: 20,
  PING_PUSH: 21,
  PING_EMAIL: 22,
  PING_SMS: 23,
  FIDO2_WEB: 24,
  RSA_PUSH: 25,
  MICROSOFT_OTP: 26,
  IVR_PHONE: 27,
} as const;
export type MfaProviderId = (typeof MfaProviderId)[keyof typeof MfaProviderId];

/** Authentication methods with which users can verify their identity in Passgate. */
export type SupportedMfaProviderId = Exclude<
  MfaProviderId,
  typeof MfaProviderId.FIDO2_WEB | typeof MfaProviderId.IVR_PHONE
>;

/** The product that an MFA step belongs to. Steps in self-service password management have none. */
export const ProductType = { HELP_DESK: 2, PASSWORDLESS: 21 } as const;
export type ProductType = (typeof ProductType)[keyof typeof ProductType];

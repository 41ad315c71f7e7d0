/** Server response to a step of identity verification. All MFA flows use this type. */
export interface MfaReply {
  returnCode?: number | null;
  success?: boolean;
  authenticationSessionToken?: string;
  authenticationPickList?: Record<string, unknown> | null;
  resultMessage?: string;
  [field: string]: unknown;
}

/**
 * Response of the help desk's MFA requests. `innerResponse` contains the result of the step. See
 * `toSessionResult`.
 */
export interface MfaSessionResult {
  returnCode: number | null;
  message: string | null;
  fullyAuthedWorkaroundToken: string | null;
  helpDeskADVerificationField1: string | null;
  helpDeskADVerificationField2: string | null;
  innerResponse?: MfaReply;
}

/**
 * Wraps a response in the format that the help desk's MFA requests return, so that all MFA flows
 * can be handled in the same way.
 */
export function toSessionResult(innerResponse: MfaReply | undefined): MfaSessionResult {
  return {
    fullyAuthedWorkaroundToken: null,
    helpDeskADVerificationField1: null,
    helpDeskADVerificationField2: null,
    message: null,
    returnCode: null,
    innerResponse,
  };
}

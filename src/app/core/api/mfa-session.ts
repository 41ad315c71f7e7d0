/** What a proof of who one is answers, on every road that it takes. */
export interface MfaReply {
  returnCode?: number | null;
  success?: boolean;
  authenticationSessionToken?: string;
  authenticationPickList?: Record<string, unknown> | null;
  resultMessage?: string;
  [field: string]: unknown;
}

export interface MfaSessionResult {
  returnCode: number | null;
  message: string | null;
  fullyAuthedWorkaroundToken: string | null;
  helpDeskADVerificationField1: string | null;
  helpDeskADVerificationField2: string | null;
  innerResponse?: MfaReply;
}

/** Replies of all roads in the form that the help desk's has. */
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

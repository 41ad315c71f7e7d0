import type { MfaSessionResult } from '../../core/api/mfa-session';
import { isObject } from '../../core/http/outcome';
import { AppMessages } from '../../core/constants/app-messages';
import { ReturnCode } from '../../core/constants/return-codes';

const NOT_ENROLLED =
  'This user is not enrolled.<br/><br/>Help Desk Management of users who are not enrolled in Password Management has been disabled in your environment.';

type SessionStart =
  | { next: 'mfa-selector' | 'alternative-auth' | 'action'; token?: string | null }
  /**
   * The server has accepted the user, but couldn't start the identity verification. `text` explains
   * why. The user stays selected.
   */
  | { next: 'stay'; text: string }
  | { next: 'refused'; text: string };

/** Returns the next step after the server has responded to the start of a session. */
export function sessionStart(reply: MfaSessionResult | string | null): SessionStart {
  if (!isObject(reply)) return { next: 'refused', text: AppMessages.SOMETHING_WENT_WRONG };
  const { returnCode, message, innerResponse: innerResponse } = reply;
  const text = message || AppMessages.SOMETHING_WENT_WRONG;

  if (returnCode === ReturnCode.ACCESS_DENIED) return { next: 'refused', text: NOT_ENROLLED };
  if (returnCode !== ReturnCode.SUCCESS) return { next: 'refused', text };
  if (!innerResponse) return { next: 'action', token: reply.fullyAuthedWorkaroundToken };
  if (innerResponse.returnCode === ReturnCode.USER_NOT_ENROLLED)
    return { next: 'alternative-auth' };
  return innerResponse.returnCode === ReturnCode.SUCCESS
    ? { next: 'mfa-selector', token: innerResponse.authenticationSessionToken }
    : { next: 'stay', text: innerResponse.resultMessage || text };
}

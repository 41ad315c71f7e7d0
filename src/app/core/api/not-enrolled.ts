import { isReply } from '../http/outcome';
import { ReturnCode } from '../constants/return-codes';
import type { MfaSessionResult } from './mfa-session';

/**
 * Whether no session could begin because the person has nothing yet to prove who they are. The code stands in
 * the envelope, or in the reply that it wraps.
 */
export function isNotEnrolled(reply: unknown) {
  const { returnCode, innerResponse } = (isReply(reply) ? reply : {}) as Partial<MfaSessionResult>;
  const code = returnCode ?? innerResponse?.returnCode;
  return code === ReturnCode.USER_NOT_ENROLLED || code === ReturnCode.USER_NOT_FOUND;
}

import { isObject } from '../http/outcome';
import { ReturnCode } from '../constants/return-codes';
import type { MfaSessionResult } from './mfa-session';

/**
 * Returns whether the MFA session couldn't start because the user hasn't enrolled yet. The return
 * code is either in the response itself or in its `innerResponse`.
 */
export function isNotEnrolled(reply: unknown) {
  const { returnCode, innerResponse } = (isObject(reply) ? reply : {}) as Partial<MfaSessionResult>;
  const code = returnCode ?? innerResponse?.returnCode;
  return code === ReturnCode.USER_NOT_ENROLLED || code === ReturnCode.USER_NOT_FOUND;
}

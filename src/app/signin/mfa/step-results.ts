import { HttpErrorResponse } from '@angular/common/http';
import type { MfaReply } from '../../core/api/mfa-session';
import { isObject } from '../../core/http/outcome';
import { ReturnCode } from '../../core/constants/return-codes';

/** What happens after a response with a certain return code. */
export type StepResult =
  /** `MfaService` determines whether the method continues or is complete. */
  | { next: 'continue' }
  /** The method is complete. The next request loads the remaining methods. */
  | { next: 'load remaining methods' }
  /**
   * The user is finished with this method. The response already lists the remaining methods, so
   * they aren't requested.
   */
  | { next: 'finish method' }
  | { next: 'expire session' }
  /**
   * Sends the first request of the method again, and shows `text` as the reason. The request
   * contains the existing tokens, unless `reset` is true. If `AutomaticRepeats` doesn't allow
   * another request, `then` applies instead.
   */
  | { next: 'repeat'; text: string; reset?: boolean; then?: StepResult }
  | { next: 'show error'; text: string };

export type StepResults = Partial<Record<number, StepResult>>;

/**
 * Text that the server sends instead of a message if it has only a return code. Users don't see it.
 */
export const GENERIC_SERVER_TEXT = 'error, check returnCode';

/** Message that users see instead of `GENERIC_SERVER_TEXT`. */
export const UNVERIFIED_MESSAGE =
  "We weren't able to verify. Check if you received the confimation on your phone. If you didn't, communicate the administrator.";

export function errorBodyOf(error: unknown) {
  const body: unknown = error instanceof HttpErrorResponse ? error.error : undefined;
  return (isObject(body) ? body : {}) as MfaReply & { error?: unknown; Message?: unknown };
}

export const stepResults: StepResults = {
  [ReturnCode.SUCCESS]: { next: 'continue' },
  [ReturnCode.DUO_DEVICE_FACTOR_CONFLICT]: { next: 'continue' },
  [ReturnCode.UNKNOWN_FAILURE]: { next: 'finish method' },
  [ReturnCode.USER_ALREADY_AUTHENTICATED]: { next: 'finish method' },
  [ReturnCode.AUTH_SESSION_NOT_FOUND]: { next: 'expire session' },
  [ReturnCode.QUESTIONS_SESSION_EXPIRED]: { next: 'expire session' },
  [ReturnCode.PINGID_PUSH_SEND_ERROR]: {
    next: 'repeat',
    text: 'An error occurred while trying to communicate to the MFA provider, try again.',
  },
  [ReturnCode.VOND_OTP_PIN_EXPIRED]: {
    next: 'repeat',
    text: 'Your One Time Password expired. Try again.',
  },
  [ReturnCode.QUESTIONS_INCORRECT_ANSWER]: {
    next: 'show error',
    text: 'Your answer to this question is incorrect. Try again.',
  },
};

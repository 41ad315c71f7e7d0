import { HttpErrorResponse } from '@angular/common/http';
import type { MfaReply } from '../../core/api/mfa-session';
import { isReply } from '../../core/http/outcome';
import { ReturnCode } from '../../core/constants/return-codes';

/** What a return code means for the challenge on screen. */
export type StepResult =
  /** The method goes on, or is passed: it knows itself. */
  | { next: 'go on' }
  /** The method is passed. The session tells what is left. */
  | { next: 'ask what is left' }
  /** The session needs nothing more of this method; the reply itself tells what is left. */
  | { next: 'leave' }
  | { next: 'choose again' }
  /**
   * The first request once more, with a word about why. It carries the tokens that are held, unless
   * `reset`. `then` is what to make of this reply when no repeat is left.
   */
  | { next: 'repeat'; text: string; reset?: boolean; then?: StepResult }
  | { next: 'try again'; text: string };

export type StepResults = Partial<Record<number, StepResult>>;

/** What the server says where it only has a code. */
export const GENERIC_SERVER_TEXT = 'error, check returnCode';

/** For refusals of which the server only gives the code. */
export const UNVERIFIED_MESSAGE =
  "We weren't able to verify. Check if you received the confimation on your phone. If you didn't, communicate the administrator.";

/** The reply that a failed call has brought, if any. */
export function errorBodyOf(error: unknown) {
  const body: unknown = error instanceof HttpErrorResponse ? error.error : undefined;
  return (isReply(body) ? body : {}) as MfaReply & { error?: unknown; Message?: unknown };
}

export const stepResults: StepResults = {
  [ReturnCode.SUCCESS]: { next: 'go on' },
  [ReturnCode.DUO_DEVICE_FACTOR_CONFLICT]: { next: 'go on' },
  [ReturnCode.UNKNOWN_FAILURE]: { next: 'leave' },
  [ReturnCode.USER_ALREADY_AUTHENTICATED]: { next: 'leave' },
  [ReturnCode.AUTH_SESSION_NOT_FOUND]: { next: 'choose again' },
  [ReturnCode.QUESTIONS_SESSION_EXPIRED]: { next: 'choose again' },
  [ReturnCode.PINGID_PUSH_SEND_ERROR]: {
    next: 'repeat',
    text: 'An error occurred while trying to communicate to the MFA provider, try again.',
  },
  [ReturnCode.VOND_OTP_PIN_EXPIRED]: {
    next: 'repeat',
    text: 'Your One Time Password expired. Try again.',
  },
  [ReturnCode.QUESTIONS_INCORRECT_ANSWER]: {
    next: 'try again',
    text: 'Your answer to this question is incorrect. Try again.',
  },
};

import type { UnlockReply } from '../core/api/pm/password-records';
import { AppMessages } from '../core/constants/app-messages';
import { ReturnCode } from '../core/constants/return-codes';

/**
 * Interprets the response to an unlock request. The accounts count as unlocked if every system
 * reports success, or if the server has queued the request.
 */
export function unlockOutcome(reply: UnlockReply | null | undefined) {
  const results = reply?.response ?? [];
  const allReturned = (code: number) =>
    results.length > 0 && results.every(({ resultCode }) => resultCode === code);
  return {
    results,
    refused: results.filter(({ resultCode }) => resultCode !== ReturnCode.SUCCESS),
    isUnlocked: !!reply?.ticketId || allReturned(ReturnCode.SUCCESS),
    /** Every system returns this code if the user's identity verification has expired. */
    isExpired: allReturned(ReturnCode.INTERNAL_ERROR),
    text: reply?.responseMessage || AppMessages.SOMETHING_WENT_WRONG,
  };
}

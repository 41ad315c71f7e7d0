import type { UnlockReply } from '../core/api/pm/password-records';
import { AppMessages } from '../core/constants/app-messages';
import { ReturnCode } from '../core/constants/return-codes';

/** What the reply to an unlock means. It has worked when it was filed, or when no system refused. */
export function unlockOutcome(reply: UnlockReply | null | undefined) {
  const results = reply?.response ?? [];
  const allReturned = (code: number) =>
    results.length > 0 && results.every(({ resultCode }) => resultCode === code);
  return {
    results,
    refused: results.filter(({ resultCode }) => resultCode !== ReturnCode.SUCCESS),
    isUnlocked: !!reply?.ticketId || allReturned(ReturnCode.SUCCESS),
    /** Every system says so when somebody was away for too long. */
    isExpired: allReturned(ReturnCode.INTERNAL_ERROR),
    text: reply?.responseMessage || AppMessages.SOMETHING_WENT_WRONG,
  };
}

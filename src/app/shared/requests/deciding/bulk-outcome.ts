import type { UtilityService } from '../../../core/feedback/utility.service';
import { outcomeOf } from '../../../core/http/outcome';
import { AppMessages } from '../../../core/vocabulary/app-messages';

export interface BulkOutcome {
  /** Done, or queued with all others. */
  decided: number[];
  refused: number[];
  isQueued: boolean;
}

/** What became of a decision on many. Undefined for a reply that says nothing; a request that it omits is refused. */
export function bulkOutcome(reply: unknown, sent: readonly number[]): BulkOutcome | undefined {
  if (outcomeOf(reply).kind === 'filed') return { decided: [...sent], refused: [], isQueued: true };
  if (!Array.isArray(reply) || !reply.length) return undefined;
  const entries = reply as ({ requestId: number; responseCode: number } | null)[];
  const isDone = (id: number) =>
    entries.some((entry) => Number(entry?.requestId) === id && entry?.responseCode === 0);
  return {
    decided: sent.filter(isDone),
    refused: sent.filter((id) => !isDone(id)),
    isQueued: false,
  };
}

/** Says how it went. Gives whether all was done, once the person has read that. */
export async function tellBulkOutcome(utility: UtilityService, outcome: BulkOutcome | undefined) {
  if (!outcome) {
    await utility.displayErrorAlert(AppMessages.SOMETHING_WENT_WRONG);
    return false;
  }
  if (outcome.refused.length) {
    console.log('Unsuccessful ids:', outcome.refused);
    await utility.displayErrorAlert(
      outcome.decided.length
        ? 'Successful only for some requests. Verify your permissions to act on the unsuccessful ones.'
        : 'Failed! Verify your permissions to act on the selected items.',
    );
    return false;
  }
  const message = 'Your request decisions were queued.';
  await utility.ask({ type: 'success', header: 'Congratulations!', message });
  return true;
}

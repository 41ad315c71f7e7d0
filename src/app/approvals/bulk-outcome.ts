import { outcomeOf } from '../core/http/outcome';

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

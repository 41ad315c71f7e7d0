import { parseOutcome } from '../../../core/http/outcome';
import { subjectNames, type DecisionSubject } from './decision-subject';

/** Results of one decision on several rows of a list. */
export interface RowResults {
  /**
   * One entry for each row that was sent. Null if the server accepted the decision, otherwise the
   * reason for the refusal. The reason is empty if the server didn't send one.
   */
  refusals: readonly (string | null)[];
  /**
   * Whether the server has accepted the decisions but carries them out later. It may still list the
   * rows for a while.
   */
  isQueued: boolean;
}

/**
 * Reads the response of the main server to a decision on several requests. Returns undefined if the
 * response contains no results. Requests that are missing from the response count as refused.
 */
export function bulkResults(reply: unknown, sent: readonly number[]): RowResults | undefined {
  if (parseOutcome(reply).kind === 'filed')
    return { refusals: sent.map(() => null), isQueued: true };
  if (!Array.isArray(reply) || !reply.length) return undefined;
  const entries = reply as ({ requestId: number; responseCode: number } | null)[];
  const isDone = (id: number) =>
    entries.some((entry) => Number(entry?.requestId) === id && entry?.responseCode === 0);
  return { refusals: sent.map((id) => (isDone(id) ? null : '')), isQueued: false };
}

export interface RefusedRow {
  subject: DecisionSubject;
  /** Reason for the refusal, if the server sent one. */
  text: string | null;
}

/**
 * Returns an error message about refused rows. `kept` are the rows that are still in the list.
 * `gone` are the others, on which other users have already decided. `isPart` is true if the server
 * accepted the decision for some rows.
 */
export function refusalsText(
  kept: readonly RefusedRow[],
  gone: readonly RefusedRow[],
  isPart: boolean,
) {
  const namesIn = (refusals: readonly RefusedRow[]) =>
    subjectNames(refusals.map(({ subject }) => subject));
  const lines = isPart ? ['Successful only for some requests.'] : [];
  const unexplained = kept.filter(({ text }) => !text);
  if (unexplained.length && isPart) {
    lines[0] += ' Verify your permissions to act on the unsuccessful ones.';
    lines.push(...namesIn(unexplained));
  } else if (unexplained.length) {
    lines.push('Failed! Verify your permissions to act on the selected items.');
  }
  for (const reason of new Set(kept.map(({ text }) => text))) {
    if (!reason) continue;
    const refused = kept.filter(({ text }) => text === reason);
    const isForAll = !lines.length && !gone.length && refused.length === kept.length;
    lines.push(reason, ...(isForAll ? [] : namesIn(refused)));
  }
  if (gone.length) lines.push('No longer need your decision:', ...namesIn(gone));
  return lines.join('\n');
}

import { parseOutcome } from '../../../core/http/outcome';
import { subjectNames, type DecisionSubject } from './decision-subject';

/** What became of one decision on many rows. */
export interface RowResults {
  /** In the order of the rows sent: null for one that was taken, or else why it wasn't. Not all servers say that. */
  refusals: readonly (string | null)[];
  /** They are carried out later, and may still be listed until then. */
  isQueued: boolean;
}

/** From the main server. Undefined for a reply that says nothing; a request that it omits is refused. */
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
  /** In the server's words, if it has any. */
  text: string | null;
}

/**
 * Says why a decision wasn't taken on some rows: others had decided on those that are `gone` from the list. `isPart`
 * when it was taken on the rest.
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
  if (gone.length) lines.push('Decided already:', ...namesIn(gone));
  return lines.join('\n');
}

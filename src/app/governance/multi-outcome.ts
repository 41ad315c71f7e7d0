import { isReply } from '../core/http/outcome';
import { AppMessages } from '../core/vocabulary/app-messages';

/** "Partly" is when the first one was taken and others weren't. */
export type MultiOutcome = { kind: 'done' } | { kind: 'partly' | 'refused'; text: string };

interface Result {
  errorMessage?: string | null;
}

/**
 * What became of one decision on so many assignments. A refusal of the first one goes for all, and one without a
 * result wasn't confirmed.
 */
export function multiOutcome(results: unknown, count: number): MultiOutcome {
  const refused = { kind: 'refused', text: AppMessages.SOMETHING_WENT_WRONG } as const;
  if (!Array.isArray(results) || !results.length) return refused;
  const texts = Array.from({ length: count }, (_, at) => results[at] as unknown).map((result) =>
    isTaken(result) ? null : (isReply(result) && (result as Result).errorMessage) || refused.text,
  );
  const [first] = texts;
  if (first !== null) return { kind: 'refused', text: first };
  const others = new Set(texts.filter((text) => text !== null));
  return others.size ? { kind: 'partly', text: [...others].join('\n') } : { kind: 'done' };
}

/** Only null says that there was no error. */
export function isTaken(result: unknown) {
  return isReply(result) && (result as Result).errorMessage === null;
}

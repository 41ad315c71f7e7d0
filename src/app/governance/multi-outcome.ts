import { isReply } from '../core/http/outcome';
import { AppMessages } from '../core/vocabulary/app-messages';

/** "Partly" is when the first one was taken and others weren't. */
export type MultiOutcome = { kind: 'done' } | { kind: 'partly' | 'refused'; text: string };

interface Result {
  errorMessage?: string | null;
}

/** What became of one decision on several assignments. A refusal of the first one goes for all. */
export function multiOutcome(results: unknown): MultiOutcome {
  const refused = { kind: 'refused', text: AppMessages.SOMETHING_WENT_WRONG } as const;
  if (!Array.isArray(results) || !results.length) return refused;
  const texts = results.map((result: unknown) =>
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

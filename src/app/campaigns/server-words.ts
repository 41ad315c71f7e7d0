import { HttpErrorResponse } from '@angular/common/http';
import { isReply, outcomeOf, Refusal } from '../core/http/outcome';

/** What a reply brings. A refusal brings nothing, and so fails, in the server's words. */
export function resultOf<Result>(reply: { result?: Result | null; message?: string }) {
  const outcome = outcomeOf(reply);
  if (outcome.kind === 'refused') throw new Refusal(outcome.text);
  return reply.result as NonNullable<Result>;
}

/** The first of these that a failure's body has. Some failures have no "message". */
export function explanationOf(error: unknown, ...fields: ('message' | 'title')[]) {
  const sent: unknown = error instanceof HttpErrorResponse && error.status ? error.error : null;
  const body = (isReply(sent) && !(sent instanceof Error) ? sent : {}) as Record<string, unknown>;
  const texts = fields.map((field) => body[field]);
  return texts.find((text): text is string => !!text && typeof text === 'string') ?? '';
}

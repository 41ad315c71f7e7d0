import { HttpErrorResponse } from '@angular/common/http';
import { isReply } from '../core/http/outcome';

/** The first of these that a failure's body has. Some failures have no "message". */
export function explanationOf(error: unknown, ...fields: ('message' | 'title')[]) {
  const sent: unknown = error instanceof HttpErrorResponse && error.status ? error.error : null;
  const body = (isReply(sent) && !(sent instanceof Error) ? sent : {}) as Record<string, unknown>;
  const texts = fields.map((field) => body[field]);
  return texts.find((text): text is string => !!text && typeof text === 'string') ?? '';
}

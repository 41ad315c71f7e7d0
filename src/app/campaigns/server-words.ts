import { HttpErrorResponse } from '@angular/common/http';
import { catchError } from 'rxjs';
import { isReply, isSessionOver, Refusal } from '../core/http/outcome';

/** The first of these that a failure's body has. Some failures have no "message". */
export function explanationOf(error: unknown, ...fields: ('message' | 'title')[]) {
  const sent: unknown = error instanceof HttpErrorResponse && error.status ? error.error : null;
  const body = (isReply(sent) && !(sent instanceof Error) ? sent : {}) as Record<string, unknown>;
  const texts = fields.map((field) => body[field]);
  return texts.find((text): text is string => !!text && typeof text === 'string') ?? '';
}

/** Lets a call fail in the server's own words, whatever the status: in the first of these that it has sent. */
export function inServerWords<Value>(...fields: ('message' | 'title')[]) {
  return catchError<Value, never>((error: unknown) => {
    const text = !isSessionOver(error) && explanationOf(error, ...fields);
    throw text ? new Refusal(text, { cause: error }) : error;
  });
}

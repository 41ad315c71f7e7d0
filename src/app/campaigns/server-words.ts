import { HttpErrorResponse } from '@angular/common/http';
import { catchError } from 'rxjs';
import { isReply, isSessionOver, Refusal } from '../core/http/outcome';

type Field = 'message' | 'title';

/**
 * Converts an HTTP error to a `Refusal` with the server's error message, regardless of the status.
 * The message is the first non-empty text in the given fields.
 */
export function failWithServerMessage<Value>(...fields: Field[]) {
  return catchError<Value, never>((error: unknown) => {
    const text = !isSessionOver(error) && serverMessageOf(error, fields);
    throw text ? new Refusal(text, { cause: error }) : error;
  });
}

function serverMessageOf(error: unknown, fields: Field[]) {
  const errorBody: unknown =
    error instanceof HttpErrorResponse && error.status ? error.error : null;
  const body = (isReply(errorBody) && !(errorBody instanceof Error) ? errorBody : {}) as Record<
    string,
    unknown
  >;
  const texts = fields.map((field) => body[field]);
  return texts.find((text): text is string => !!text && typeof text === 'string');
}

import { HttpErrorResponse } from '@angular/common/http';
import { catchError } from 'rxjs';
import { isObject, isSessionOver, Refusal } from '../core/http/outcome';

type Field = 'message' | 'title';

/**
 * Creates an RxJS operator for failed requests. If the response contains an error message, the
 * error is converted to a `Refusal` with this message, regardless of the HTTP status. `fields` are
 * the fields that may contain the message. The first non-empty one is used.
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
  const body = (isObject(errorBody) && !(errorBody instanceof Error) ? errorBody : {}) as Record<
    string,
    unknown
  >;
  const texts = fields.map((field) => body[field]);
  return texts.find((text): text is string => !!text && typeof text === 'string');
}

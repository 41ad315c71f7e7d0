import { HttpErrorResponse } from '@angular/common/http';
import { EmptyError } from 'rxjs';
import { LoggedOutError } from '../events/logout-signal';
import { AppMessages } from '../constants/app-messages';
import { storageFor } from '../storage/storage.service';
import { StorageKeys } from '../constants/storage-keys';
import { isCodeMissing } from './missing-code';
import { NoResponse, Refusal } from './refusal';
import { isSingleSignOn } from './servers';
import { withoutNullEntries } from './without-null-entries';

export { NoResponse, Refusal };

/** Response to a request that changes something. */
export interface ActionReply {
  responseCode?: number;
  message?: string;
  /** ID of the ticket, if the server has queued the work. The result is reported later. */
  ticketId?: number | string;
}

/**
 * Outcome of a request that changes something. "filed" means that the server will carry out the
 * change later. A notification then reports the result.
 */
export type Outcome =
  | { kind: 'done' }
  | { kind: 'filed'; ticketId: number | string }
  | { kind: 'refused'; text: string; code?: number };

interface AnyReply extends ActionReply {
  returnCode?: number;
  result?: unknown;
  resultMessage?: string;
  Message?: string;
}

/**
 * Reads the outcome from a response with `responseCode`, with `returnCode`, or with `result` and
 * `message`. If the response has a `ticketId`, the change is filed, whatever the code is. Anything
 * else that isn't a success counts as a refusal.
 */
export function parseOutcome(
  reply: unknown,
  otherwise: string = AppMessages.SOMETHING_WENT_WRONG,
): Outcome {
  // If a help-desk request gets no response, its observable emits only this message.
  if (reply === AppMessages.NO_ANSWER) return { kind: 'refused', text: reply };
  const fields = (isObject(reply) ? reply : {}) as AnyReply;
  if (fields.ticketId) return { kind: 'filed', ticketId: fields.ticketId };
  const code = fields.responseCode ?? fields.returnCode ?? undefined;
  if (code === undefined ? fields.result : code === 0) return { kind: 'done' };
  const messages = [fields.message, fields.Message, fields.resultMessage];
  return {
    kind: 'refused',
    text: messages.find((text) => text && typeof text === 'string') ?? otherwise,
    code,
  };
}

/**
 * Returns the response to a change. If the change was refused, throws an error with the server's
 * message, or with `otherwise` if there is none.
 */
export function throwIfRefused<Reply>(reply: Reply, otherwise?: string) {
  const outcome = parseOutcome(reply, otherwise);
  if (outcome.kind === 'refused') throw new Refusal(outcome.text);
  return reply;
}

/** Returns the `result` of a response. Throws if the request was refused. */
export function requireResult<Result>(reply: { result?: Result | null; message?: string }) {
  return throwIfRefused(reply).result as NonNullable<Result>;
}

/**
 * Returns the server's message if the response has an error code, otherwise undefined. Use this for
 * changes whose successful responses may have no code, because `parseOutcome` would treat them as
 * refusals.
 */
export function refusalText(reply: unknown, otherwise?: string) {
  const outcome = parseOutcome(reply, otherwise);
  return outcome.kind === 'refused' && outcome.code !== undefined ? outcome.text : undefined;
}

/**
 * Returns whether the response is an object. A server that is down may return an HTML page or
 * nothing. A failed help-desk request returns only its error message.
 */
export function isObject(reply: unknown): reply is object {
  return typeof reply === 'object' && reply !== null;
}

/**
 * Returns the response. Throws an error if the response is empty, because pages would otherwise
 * show that there are no records.
 */
export function requireResponse<Reply>(reply: Reply) {
  if (!isObject(reply)) throw new Error('The response is empty.');
  return reply;
}

/**
 * Throws a `Refusal` with the server's message if the error has status 400. Otherwise, throws the
 * error itself. For use in `catchError`.
 */
export function refuseBadRequest(error: unknown): never {
  const text = error instanceof HttpErrorResponse && error.status === 400 && serverText(error);
  throw text ? new Refusal(text, { cause: error }) : error;
}

/**
 * Throws a `Refusal` with the server's message, for any error status. If there is no message, or if
 * the session has ended, throws the error itself. For use in `catchError`.
 */
export function refuseWithServerText(error: unknown): never {
  const text = !isSessionOver(error) && serverText(error);
  throw text ? new Refusal(text, { cause: error }) : error;
}

/**
 * Returns the response to a read request, without null entries in its lists. Throws if the response
 * is empty, or if the request was refused. Clients check all their reads with this function, except
 * those whose error codes the pages need.
 */
export function requireSuccessfulResponse<Reply>(reply: Reply) {
  const refusal = refusalText(requireResponse(reply));
  if (refusal) throw new Refusal(refusal);
  return withoutNullEntries(reply);
}

/**
 * Storage keys of the two access tokens: for the signed-in user, and for the anonymous password
 * pages.
 */
const tokenKeys = [StorageKeys.ACCESS_TOKEN, StorageKeys.ANON_PM_TOKEN];

/**
 * Returns whether a request failed because the session has ended. Callers then show no error,
 * because the user already gets one message about the end of the session.
 *
 * A rejected request doesn't count as long as an access token is stored, because the session then
 * continues.
 */
export function isSessionOver(error: unknown) {
  // The single-sign-on service rejects an expired token with status 400.
  const isRefused =
    error instanceof HttpErrorResponse &&
    (error.status === 401 || (error.status === 400 && isSingleSignOn(error.url ?? '')));
  return (
    error instanceof EmptyError ||
    error instanceof LoggedOutError ||
    (isRefused && !tokenKeys.some((key) => storageFor(key).getItem(key)))
  );
}

/**
 * Returns false if a failed change certainly wasn't carried out, because the server refused it or
 * the session had ended. Otherwise, returns true, because the change may have been carried out.
 */
export function hasUnknownOutcome(error: unknown) {
  return error instanceof NoResponse || !(error instanceof Refusal || isSessionOver(error));
}

/**
 * Returns the error message for a failed request. `otherwise` is the page's own message for this
 * case. Two messages take precedence over it: that the user has no permission, and that there was
 * no response, so that the change may have been carried out.
 */
export function failureText(error: unknown, otherwise = '') {
  if (error instanceof NoResponse) return error.message;
  if (error instanceof HttpErrorResponse && error.status === 403)
    return AppMessages.YOU_DO_NOT_HAVE_PERMISSION_TO_PERFORM;
  if (otherwise) return otherwise;
  if (error instanceof Refusal) return error.message;
  return isCodeMissing(error) ? AppMessages.NOT_LOADED : AppMessages.SOMETHING_WENT_WRONG;
}

/** Returns the error message that the server has sent, or an empty string. */
export function serverText(error: unknown) {
  const sent: unknown =
    error instanceof HttpErrorResponse && error.status ? error.error : undefined;
  // If the response has no readable body, `error` is an error object of the browser.
  const body = sent instanceof Error ? undefined : sent;
  const { Message, message } = (isObject(body) ? body : {}) as {
    Message?: unknown;
    message?: unknown;
  };
  const text = Message ?? message;
  return typeof text === 'string' ? text : '';
}

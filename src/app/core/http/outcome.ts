import { HttpErrorResponse } from '@angular/common/http';
import { EmptyError } from 'rxjs';
import { LoggedOutError } from '../events/logout-signal';
import { AppMessages } from '../constants/app-messages';
import { storageFor } from '../storage/storage.service';
import { StorageKeys } from '../constants/storage-keys';
import { isCodeMissing } from './missing-code';
import { NoResponse, Refusal } from './refusal';
import { isSingleSignOn } from './servers';

export { NoResponse, Refusal };

/** The reply to a call that changes something. */
export interface ActionReply {
  responseCode?: number;
  message?: string;
  /** The server has filed the work, and tells later how it went. */
  ticketId?: number | string;
}

/** What became of a call that changes something. Filed work is done later, and announces itself. */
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
 * Reads a reply with `responseCode`, with `returnCode`, or of the form `{result, message}`. A ticket counts
 * whatever code stands beside it. What is no reply, or has none of these, is a refusal.
 */
export function parseOutcome(
  reply: unknown,
  otherwise: string = AppMessages.SOMETHING_WENT_WRONG,
): Outcome {
  // On the help desk's paths a failure arrives as its words, in place of a reply.
  if (reply === AppMessages.NO_ANSWER) return { kind: 'refused', text: reply };
  const fields = (isReply(reply) ? reply : {}) as AnyReply;
  if (fields.ticketId) return { kind: 'filed', ticketId: fields.ticketId };
  const code = fields.responseCode ?? fields.returnCode ?? undefined;
  if (code === undefined ? fields.result : code === 0) return { kind: 'done' };
  const said = [fields.message, fields.Message, fields.resultMessage];
  return {
    kind: 'refused',
    text: said.find((text) => text && typeof text === 'string') ?? otherwise,
    code,
  };
}

/** Gives the reply to a change on. Fails where that was refused, in the server's words or else `otherwise`. */
export function throwIfRefused<Reply>(reply: Reply, otherwise?: string) {
  const outcome = parseOutcome(reply, otherwise);
  if (outcome.kind === 'refused') throw new Refusal(outcome.text);
  return reply;
}

/** What a reply brings. A refusal brings nothing, and so fails. */
export function requireResult<Result>(reply: { result?: Result | null; message?: string }) {
  return throwIfRefused(reply).result as NonNullable<Result>;
}

/** Why a save was refused; undefined when it wasn't. For saves whose good replies may have no code at all. */
export function refusalText(reply: unknown, otherwise?: string) {
  const outcome = parseOutcome(reply, otherwise);
  return outcome.kind === 'refused' && outcome.code !== undefined ? outcome.text : undefined;
}

/** A server that is down may answer with a page or with nothing; a failed help-desk call arrives as its text. */
export function isReply(reply: unknown): reply is object {
  return typeof reply === 'object' && reply !== null;
}

/** Gives a reply on. Fails where a server answers with nothing, which must not pass for "there is none". */
export function requireReply<Reply>(reply: Reply) {
  if (!isReply(reply)) throw new Error('The answer is empty.');
  return reply;
}

/** For `catchError`, where a server explains itself with status 400. */
export function refuseBadRequest(error: unknown): never {
  const text = error instanceof HttpErrorResponse && error.status === 400 && serverText(error);
  throw text ? new Refusal(text, { cause: error }) : error;
}

/** For `catchError`, where a server explains each failure itself, whatever its status. */
export function refuseWithServerText(error: unknown): never {
  const text = !isSessionOver(error) && serverText(error);
  throw text ? new Refusal(text, { cause: error }) : error;
}

/** Gives the reply to a read on. Fails where there is none, and with the server's words where it is a refusal. */
export function requireAcceptedReply<Reply>(reply: Reply) {
  const refusal = refusalText(requireReply(reply));
  if (refusal) throw new Refusal(refusal);
  return reply;
}

/** Of who is signed in, and of who can't sign in. */
const tokenKeys = [StorageKeys.ACCESS_TOKEN, StorageKeys.ANON_PM_TOKEN];

/**
 * Whether the session's end has cut this call off, or came with it. People are told of that in one place. While
 * the session lasts, a refused token only means that there was no newer one.
 */
export function isSessionOver(error: unknown) {
  // The single-sign-on service refuses its token with 400.
  const isRefused =
    error instanceof HttpErrorResponse &&
    (error.status === 401 || (error.status === 400 && isSingleSignOn(error.url ?? '')));
  return (
    error instanceof EmptyError ||
    error instanceof LoggedOutError ||
    (isRefused && !tokenKeys.some((key) => storageFor(key).getItem(key)))
  );
}

/** Whether a change that failed may have been done all the same. Only a refusal says that it wasn't. */
export function hasUnknownOutcome(error: unknown) {
  return error instanceof NoResponse || !(error instanceof Refusal || isSessionOver(error));
}

/**
 * What to tell the person about a call that failed. A page's own words, `otherwise`, give way where they would be
 * wrong: the person has no right to it, or it may have been done.
 */
export function failureText(error: unknown, otherwise = '') {
  if (error instanceof NoResponse) return error.message;
  if (error instanceof HttpErrorResponse && error.status === 403)
    return AppMessages.YOU_DO_NOT_HAVE_PERMISSION_TO_PERFORM;
  if (otherwise) return otherwise;
  if (error instanceof Refusal) return error.message;
  return isCodeMissing(error) ? AppMessages.NOT_LOADED : AppMessages.SOMETHING_WENT_WRONG;
}

/** What the server itself says in a failure, if anything. */
export function serverText(error: unknown) {
  const sent: unknown =
    error instanceof HttpErrorResponse && error.status ? error.error : undefined;
  // Where no body came or it can't be read, the browser's own error stands in its place.
  const body = sent instanceof Error ? undefined : sent;
  const { Message, message } = (isReply(body) ? body : {}) as {
    Message?: unknown;
    message?: unknown;
  };
  const text = Message ?? message;
  return typeof text === 'string' ? text : '';
}

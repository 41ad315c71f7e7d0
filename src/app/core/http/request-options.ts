import { HttpContext, HttpContextToken, HttpParams } from '@angular/common/http';
import { AppMessages } from '../constants/app-messages';

type Value = string | number | boolean;

/** Returns the header that shows or hides the loading overlay. Without this header, it's shown. */
export function loaderHeader(showLoader: boolean) {
  return { 'show-loader': String(showLoader) };
}

export const MAY_REFRESH = new HttpContextToken(() => true);

/**
 * Returns the context for a request that is sent after each token refresh. If it's rejected, the
 * token isn't refreshed again, because that would send the same request endlessly.
 */
export function noTokenRefreshContext() {
  return new HttpContext().set(MAY_REFRESH, false);
}

export const IS_USER_ACTION = new HttpContextToken(() => true);

/**
 * Returns the context for a request that wasn't triggered by the user. If it's rejected, the
 * session doesn't end, because that would interrupt the user.
 */
export function backgroundRequestContext() {
  return new HttpContext().set(IS_USER_ACTION, false);
}

/** Message for the user if a change gets no response. Empty for requests that only read data. */
export const NO_RESPONSE_MESSAGE = new HttpContextToken(() => '');

/**
 * Returns the context for a request that changes something. If there is no response, the outcome is
 * unknown, and the user sees a message.
 */
export function changeRequestContext(ifUnanswered: string = AppMessages.NO_ANSWER) {
  return new HttpContext().set(NO_RESPONSE_MESSAGE, ifUnanswered);
}

/** Additional time in ms to wait for the response to a change. */
export const EXTRA_TIMEOUT = new HttpContextToken(() => 0);

/**
 * Creates query parameters in the given order, with all values encoded. By default, the framework
 * doesn't encode "+", and servers read that as a space.
 */
export function toHttpParams(values: Record<string, Value | undefined>) {
  const given = Object.entries(values).filter(
    (entry): entry is [string, Value] => entry[1] !== undefined,
  );
  return new HttpParams({
    fromObject: Object.fromEntries(given),
    encoder: {
      encodeKey: encodeURIComponent,
      encodeValue: encodeURIComponent,
      decodeKey: decodeURIComponent,
      decodeValue: decodeURIComponent,
    },
  });
}

/**
 * Returns the options of a request that changes something and that the server may queue. The query
 * says whether queuing is allowed, and which device receives the notification.
 */
export function ticketOptions(
  ticketed: boolean,
  auth: { getFirebaseToken(): string | undefined },
  query: Record<string, Value | undefined> = {},
) {
  const fireBaseToken = auth.getFirebaseToken() ?? '';
  return {
    params: toHttpParams({ ticketed, fireBaseToken, ...query }),
    context: changeRequestContext(),
  };
}

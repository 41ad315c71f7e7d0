import { HttpContext, HttpContextToken, HttpParams } from '@angular/common/http';
import { AppMessages } from '../constants/app-messages';

type Value = string | number | boolean;

/** Whether the loading overlay shows while the request runs. Without this header it does. */
export function loaderHeader(showLoader: boolean) {
  return { 'show-loader': String(showLoader) };
}

export const MAY_REFRESH = new HttpContextToken(() => true);

/** For calls that a new token sets off. If their refusal asked for another token, there would be no end. */
export function noRefresh() {
  return new HttpContext().set(MAY_REFRESH, false);
}

export const IS_USER_ACTION = new HttpContextToken(() => true);

/** For calls that no step of the person's has set off. Their refusal doesn't end the session: that would interrupt them. */
export function inBackground() {
  return new HttpContext().set(IS_USER_ACTION, false);
}

/** What to tell when no answer comes to a call that changes something. Empty for those that only read. */
export const NO_RESPONSE_MESSAGE = new HttpContextToken(() => '');

/** For each call that changes something: without an answer nobody knows whether it was done, and the person is told so. */
export function asChange(ifUnanswered: string = AppMessages.NO_ANSWER) {
  return new HttpContext().set(NO_RESPONSE_MESSAGE, ifUnanswered);
}

/** In ms. How much longer than for others people wait for the answer to a change. */
export const EXTRA_TIMEOUT = new HttpContextToken(() => 0);

/** Query parameters in the given order, whole: the framework alone would leave a "+" to be read as a space. */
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
 * The options of a call that changes something and that the server may file: whether it may, which device then hears
 * of it, and what else its address carries.
 */
export function ticketOptions(
  ticketed: boolean,
  auth: { getFirebaseToken(): string | undefined },
  query: Record<string, Value | undefined> = {},
) {
  const fireBaseToken = auth.getFirebaseToken() ?? '';
  return { params: toHttpParams({ ticketed, fireBaseToken, ...query }), context: asChange() };
}

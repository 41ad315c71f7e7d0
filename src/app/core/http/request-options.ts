import { HttpContext, HttpContextToken, HttpParams } from '@angular/common/http';

type Value = string | number | boolean;

/** Whether the loading overlay shows while the request runs. Without this header it does. */
export function loader(showLoader: boolean) {
  return { 'show-loader': String(showLoader) };
}

export const MAY_REFRESH = new HttpContextToken(() => true);

/** For calls that a new token sets off. If their refusal asked for another token, there would be no end. */
export function noRefresh() {
  return new HttpContext().set(MAY_REFRESH, false);
}

/** Query parameters in the given order, whole: the framework alone would leave a "+" to be read as a space. */
export function queryOf(values: Record<string, Value | undefined>) {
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

/** For calls that change something: whether the server may file the work, and which device then hears of it. */
export function ticketQuery(ticketed: boolean, auth: { getFirebaseToken(): string | undefined }) {
  return queryOf({ ticketed, fireBaseToken: auth.getFirebaseToken() ?? '' });
}

import { HttpParams } from '@angular/common/http';

type Value = string | number | boolean;

/** Whether the loading overlay shows while the request runs. Without this header it does. */
export function loader(showLoader: boolean) {
  return { 'show-loader': String(showLoader) };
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

import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, map, throwError } from 'rxjs';
import { isObject, type ActionReply } from '../core/http/outcome';
import { changeRequestContext } from '../core/http/request-options';
import { withoutSecrets } from '../core/http/servers';
import { AuthService } from '../core/session/auth.service';
import { StorageService } from '../core/storage/storage.service';
import { StorageKeys } from '../core/constants/storage-keys';

/**
 * Returns functions that call the single sign-on service. Must be called in an injection context.
 */
export function createSsoApi() {
  const auth = inject(AuthService);
  const http = inject(HttpClient);
  const storage = inject(StorageService);
  const getToken = () => storage.localGet(StorageKeys.SSO_TOKEN, false);

  /**
   * Sends a GET request. The token isn't URL-encoded, because the service requires its original
   * form.
   */
  const read = <Reply>(path: string, urlEnding = '') =>
    http.get<Reply>(auth.baseUrl + path + (getToken() ?? '') + urlEnding).pipe(
      catchError((error: unknown) => {
        logFailure(error);
        return throwError(() => error);
      }),
    );

  return {
    read,
    readList: <Row>(path: string) =>
      read<Row[]>(path).pipe(
        map((rows) => {
          if (!Array.isArray(rows)) throw new Error('The answer is no list.');
          return rows.filter((row) => isObject(row));
        }),
      ),

    /**
     * Sends a change to the server. Throws an error if the response contains a code other than 0.
     * Successful responses may have no code.
     */
    write: (path: string, fields: object) =>
      http
        .post<ActionReply | null>(
          auth.baseUrl + path,
          { access_token: getToken(), ...fields },
          { context: changeRequestContext() },
        )
        .pipe(
          map((reply) => {
            if (reply?.responseCode) throw new Error(`Refused with ${reply.responseCode}.`);
            return reply;
          }),
        ),
  };
}

/**
 * Logs the status and URL of a failed request. The error itself must not be logged, because its URL
 * contains a token or an access key.
 */
export function logFailure(error: unknown) {
  if (error instanceof HttpErrorResponse)
    console.error(error.status, withoutSecrets('GET', error.url ?? ''));
}

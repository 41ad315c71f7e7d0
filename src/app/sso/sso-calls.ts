import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, map, throwError } from 'rxjs';
import { isReply, type ActionReply } from '../core/http/outcome';
import { asChange } from '../core/http/request-options';
import { withoutSecrets } from '../core/http/servers';
import { AuthService } from '../core/session/auth.service';
import { StorageService } from '../core/storage/storage.service';
import { StorageKeys } from '../core/constants/storage-keys';

/** How the single-sign-on service is read from and written to. Call it while being constructed. */
export function createSsoApi() {
  const auth = inject(AuthService);
  const http = inject(HttpClient);
  const storage = inject(StorageService);
  const getToken = () => storage.localGet(StorageKeys.SSO_TOKEN, false);

  /** The service wants its token as it is, not encoded. */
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
          return rows.filter((row) => isReply(row));
        }),
      ),

    /** Good answers may have no code. One that has another than 0 is a failure. */
    write: (path: string, fields: object) =>
      http
        .post<ActionReply | null>(
          auth.baseUrl + path,
          { access_token: getToken(), ...fields },
          { context: asChange() },
        )
        .pipe(
          map((reply) => {
            if (reply?.responseCode) throw new Error(`Refused with ${reply.responseCode}.`);
            return reply;
          }),
        ),
  };
}

/** The failure itself must stay out of the console: its address holds the token or an access key. */
export function logFailure(error: unknown) {
  if (error instanceof HttpErrorResponse)
    console.error(error.status, withoutSecrets('GET', error.url ?? ''));
}

import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import { fillPath } from '../../core/http/fill-path';
import { requireSuccessfulResponse } from '../../core/http/outcome';
import { loaderHeader, ticketOptions } from '../../core/http/request-options';
import { AuthService } from '../../core/session/auth.service';
import { ApiPaths } from '../../core/constants/api-paths';

/** Organizational unit (OU) of a directory. */
export interface OuRecord {
  distinguishedName: string;
  /** Readable name, which is displayed to users. */
  canonicalName: string;
  /**
   * False if the unit can't be selected for a rehired user. The server returns this field only for
   * the default unit and for the user's prior unit.
   */
  isEnabled?: boolean;
}

/**
 * Returns whether a request failed because the organizational unit doesn't exist. Some servers
 * respond with the status 404 in that case. After any other error, the unit may exist.
 */
export function isOuNotFound(error: unknown) {
  return error instanceof HttpErrorResponse && error.status === 404;
}

export interface MoveRequest {
  /** Distinguished name of the unit to which the user is moved. */
  newOU: string;
  justification: string;
  /** Local time with its UTC offset. Empty means now. */
  updateTime: string;
  isAdmin: boolean;
}

/** Searches the organizational units of a domain, and loads or changes the unit of a user. */
@Service()
export class MoveOuService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);

  getOU(domain: string, userId: string) {
    return this.get<OuRecord>(ApiPaths.OU_USER, { domain, userId });
  }

  getDefaultOU(domain: string, userId: string) {
    return this.get<OuRecord>(ApiPaths.OU_DEFAULT, { domain, userId });
  }

  getPriorOU(domain: string, userId: string) {
    return this.get<OuRecord>(ApiPaths.OU_PRIOR, { domain, userId });
  }

  searchOU(domain: string, userId: string, search: string) {
    return this.get<OuRecord[]>(ApiPaths.OU_SEARCH, { domain, userId, search }, false);
  }

  setOU(
    domain: string,
    userId: string,
    newOU: string,
    justification: string,
    updateTime: string,
    isAdmin: boolean,
  ) {
    const body: MoveRequest = { newOU, justification, updateTime, isAdmin };
    return this.http.post<unknown>(
      this.url(ApiPaths.OU_USER, { domain, userId }),
      body,
      ticketOptions(true, this.auth),
    );
  }

  private get<Reply>(path: string, values: Record<string, string>, showLoader = true) {
    return this.http
      .get<Reply>(this.url(path, values), { headers: loaderHeader(showLoader) })
      .pipe(map(requireSuccessfulResponse));
  }

  private url(path: string, values: Record<string, string>) {
    return this.auth.baseUrl + fillPath(path, values);
  }
}

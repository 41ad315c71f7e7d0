import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { fillPath } from '../../core/http/fill-path';
import { loaderHeader, ticketOptions } from '../../core/http/request-options';
import { AuthService } from '../../core/session/auth.service';
import { ApiPaths } from '../../core/constants/api-paths';

/** An organizational unit. */
export interface OuRecord {
  distinguishedName: string;
  /** As people read it. */
  canonicalName: string;
  /** Of the default and the prior one: exactly false where it isn't on offer. */
  isEnabled?: boolean;
}

/** Servers may say by a 404 that there is no such unit. Any other failure says nothing of what there is. */
export function isOuNotFound(error: unknown) {
  return error instanceof HttpErrorResponse && error.status === 404;
}

export interface MoveRequest {
  /** A distinguished name. */
  newOU: string;
  justification: string;
  /** Local time with its offset; empty means now. */
  updateTime: string;
  isAdmin: boolean;
}

/** The organizational units of a domain, and somebody's place among them. */
@Service()
export class MoveOuService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);

  getOU(domain: string, userId: string) {
    return this.http.get<OuRecord>(this.url(ApiPaths.OU_USER, { domain, userId }));
  }

  getDefaultOU(domain: string, userId: string) {
    return this.http.get<OuRecord>(this.url(ApiPaths.OU_DEFAULT, { domain, userId }));
  }

  getPriorOU(domain: string, userId: string) {
    return this.http.get<OuRecord>(this.url(ApiPaths.OU_PRIOR, { domain, userId }));
  }

  searchOU(domain: string, userId: string, search: string) {
    return this.http.get<OuRecord[]>(this.url(ApiPaths.OU_SEARCH, { domain, userId, search }), {
      headers: loaderHeader(false),
    });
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

  private url(path: string, values: Record<string, string>) {
    return this.auth.baseUrl + fillPath(path, values);
  }
}

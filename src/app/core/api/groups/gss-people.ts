import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, map, throwError } from 'rxjs';
import { onLogout } from '../../events/on-logout';
import { fillPath } from '../../http/fill-path';
import { requireSuccessfulResponse } from '../../http/outcome';
import { loaderHeader, toHttpParams } from '../../http/request-options';
import { AuthService } from '../../session/auth.service';
import { ApiPaths } from '../../constants/api-paths';
import type { PersonCard } from '../users/user-record';
import type { GroupRecord } from './group-record';

export interface ExtendedUserDetails extends PersonCard {
  domainUserId?: string;
  managerDetails?: PersonCard | null;
}

export interface Privilege {
  name: string;
  privilegeType: number;
  expirationDate?: string;
}

export interface Role {
  name: string;
  description?: string;
  expirationDate?: string;
}

/** Loads a user's details, groups and privileges for the dialogs that all modules open. */
export class GssPeople {
  protected readonly http = inject(HttpClient);
  protected readonly auth = inject(AuthService);

  /**
   * The user whose details are displayed, and this user's manager. Contact cards use these records
   * if they have no data of their own.
   */
  selectedUser: PersonCard = {};
  manager: PersonCard = {};

  constructor() {
    onLogout(() => {
      this.selectedUser = {};
      this.manager = {};
    });
  }

  getExtendedUserDetails(userId: string, domain: string, showLoader = false) {
    return this.getWithFallback<ExtendedUserDetails>(
      [ApiPaths.EXTENDED_USER_DETAILS_V2, ApiPaths.EXTENDED_USER_DETAILS],
      { user_id: userId, domain },
      showLoader,
    );
  }

  getUserMemberships(connectorId: number, userId: string) {
    return this.getWithFallback<{ membershipList?: GroupRecord[] }>(
      [ApiPaths.GET_USER_MEMBERSHIPS_V2, ApiPaths.GET_USER_MEMBERSHIPS],
      { connectorId, userId },
    );
  }

  getUserAccesses(connectorId: number, userId: string) {
    return this.get<{ privilegeList?: Privilege[]; roleList?: Role[] }>(
      this.urlOf(ApiPaths.GET_USER_ACCESSES, { connectorId, userId }),
    );
  }

  /**
   * Sends the request to `newPath`. Older servers don't know this path, so the request is then
   * repeated with `olderPath`.
   */
  private getWithFallback<Reply>(
    [newPath, olderPath]: [string, string],
    values: Record<string, string | number>,
    showLoader?: boolean,
  ) {
    const load = (path: string) => this.get<Reply>(this.urlOf(path, values), {}, showLoader);
    return load(newPath).pipe(
      catchError((error: unknown) =>
        error instanceof HttpErrorResponse && [0, 404].includes(error.status)
          ? load(olderPath)
          : throwError(() => error),
      ),
    );
  }

  /** Sends a GET request, and throws an error if the server refuses it. */
  protected get<Reply>(url: string, query = {}, showLoader = true) {
    return this.http
      .get<Reply>(url, { params: toHttpParams(query), headers: loaderHeader(showLoader) })
      .pipe(map(requireSuccessfulResponse));
  }

  /** Works like `get`, for reads that are POST requests. */
  protected post<Reply>(url: string, body: object, showLoader = true) {
    return this.http
      .post<Reply>(url, body, { headers: loaderHeader(showLoader) })
      .pipe(map(requireSuccessfulResponse));
  }

  protected urlOf(path: string, values: Record<string, string | number> = {}) {
    return this.auth.baseUrl + fillPath(path, { fromModule: 'requests', ...values });
  }
}

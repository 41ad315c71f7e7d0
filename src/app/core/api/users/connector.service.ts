/*
 * Reads the company's target systems, and the accounts that one user has on them, from the server.
 * Both requests start at the session's base URL and pass through `requireSuccessfulResponse`
 * before a subscriber receives a value. Only the request for one user has a path that depends on
 * its arguments, so only that one goes through `createUrl`.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import { fillPath } from '../../http/fill-path';
import { requireSuccessfulResponse } from '../../http/outcome';
import { loaderHeader } from '../../http/request-options';
import type { PersonId } from '../../people/user.service';
import { AuthService } from '../../session/auth.service';
import { ApiPaths } from '../../constants/api-paths';
import type { AccountsReply } from './user-record';

export interface ConnectorListReply {
  responseCode: number;
  message?: string;
  connectorList: {
    connectorID: number;
    connectorName: string;
    connectorType?: string;
    imagePath?: string;
    disabled?: boolean;
  }[];
}

/** Client for the company's target systems and the users' accounts on them. */
@Service()
export class ConnectorService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);

  createUrl(path: string, { domain, userId }: PersonId) {
    return fillPath(path, { domain, userId });
  }

  /**
   * Loads a user's accounts. If the user doesn't exist, the server responds with status 500 and "No
   * such user.".
   */
  getUserConnectors(user: PersonId, showLoader = false) {
    const url = this.auth.baseUrl + this.createUrl(ApiPaths.GET_USER_CONNECTORS, user);
    return this.http.get<AccountsReply>(url, { headers: loaderHeader(showLoader) }).pipe(
      map(requireSuccessfulResponse),
      map(({ response }) => {
        // Subscribers can read `response` without testing it, because a missing one ends here.
        // RxJS turns an error thrown inside `map` into an error notification, so it reaches the
        // same handler as a failed request.
        if (!response) throw new Error('The response has no systems.');
        return { response };
      }),
    );
  }

  getAllConnectors(showLoader = false) {
    return this.http
      .get<ConnectorListReply>(this.auth.baseUrl + ApiPaths.GET_AVAILABLE_CONNECTORS, {
        headers: loaderHeader(showLoader),
      })
      .pipe(map(requireSuccessfulResponse));
  }
}

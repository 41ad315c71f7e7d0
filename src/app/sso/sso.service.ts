/*
 * Offers the read requests for applications, metrics, user information and the token check, all
 * through one shared API object.
 */
import { Service } from '@angular/core';
import { map } from 'rxjs';
import { ApiPaths } from '../core/constants/api-paths';
import { toSsoApp } from './metrics';
import type { AppMetrics, PortalRecord } from './sso-app';
import { createSsoApi } from './sso-api';

interface UserInfo {
  portalViewOptions?: object;
  addAppOptions?: object;
}

/** Loads the user's applications. The requests don't show the loading overlay. */
@Service()
export class SsoService {
  /**
   * `createSsoApi` calls `inject`, so it must run while the service is being constructed.
   */
  private readonly api = createSsoApi();

  isTokenAlive() {
    return this.api.read<boolean>(ApiPaths.IS_TOKEN_ALIVE_URL);
  }

  getAppMetrics() {
    return this.api.readList<{ Value?: AppMetrics }>(ApiPaths.GET_APPS_METRIC_URL);
  }

  /**
   * The applications arrive with "N/A" labels, because their metrics come from a separate request.
   */
  getPortalData() {
    return this.api
      .readList<PortalRecord>(ApiPaths.PORTAL_URL)
      .pipe(map((records) => records.map(toSsoApp)));
  }

  getUserInfo() {
    return this.api.read<UserInfo | null>(ApiPaths.USERINFO_URL);
  }
}

import { environment } from '../../../settings/environment';
import { production } from '../../../settings/production';
import type { SessionState } from '../session/session-state';
import { ApiPaths } from '../constants/api-paths';

/** The discovery service of this build. */
export const rdsUrl = environment.rdsUrl ?? production.rdsUrl ?? '';

/** Whether an address lies on a server. "/vondale" is not on "/vond". */
export function isOnServer(url: string, server: string) {
  return !!server && url.startsWith(server) && /^([/?#]|$)/.test(url.slice(server.length));
}

export function isOnCompanyServer(url: string, { baseUrl, agBaseUrl, repBaseUrl }: SessionState) {
  return [baseUrl, agBaseUrl, repBaseUrl].some((server) => isOnServer(url, server));
}

export const isSingleSignOn = (url: string) => url.includes('/aaapi/sso.svc/');
export const isTokenPath = (url: string) => url.includes(ApiPaths.JWT_USER_AUTHORIZE);

/** Sent after a device has been registered for its user. */
export const BADGE_REFRESH_PATH = '/api/badgecount/refresh';

/** Calls that go along with a session's beginning and end. Their failures say nothing about the session. */
export function startsOrEndsSession(url: string) {
  const paths = [ApiPaths.LOGOUT_URL, ApiPaths.GET_INCOMPLETE_AUTH_URL, BADGE_REFRESH_PATH];
  return paths.some((path) => url.includes(path));
}

/** A request for the console: without its query, and without the token that some paths hold. */
export function withoutSecrets(method: string, url: string) {
  const path = url.replace(/[?#].*/, '').replace(/^https?:\/\/[^/]*/, '');
  return `${method} ${path.replace(/(khAuthSession\/)[^/]+/, '$1…')}`;
}

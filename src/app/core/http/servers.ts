import { environment } from '../../../settings/environment';
import { production } from '../../../settings/production';
import type { SessionState } from '../session/session-state';
import { ApiPaths } from '../constants/api-paths';

/** Address of the discovery service. */
export const rdsUrl = environment.rdsUrl ?? production.rdsUrl ?? '';

/**
 * Returns whether an address belongs to a server. For example, "/vondale" doesn't belong to
 * "/vond".
 */
export function isOnServer(url: string, server: string) {
  return !!server && url.startsWith(server) && /^([/?#]|$)/.test(url.slice(server.length));
}

export function isOnCompanyServer(url: string, { baseUrl, agBaseUrl, repBaseUrl }: SessionState) {
  return [baseUrl, agBaseUrl, repBaseUrl].some((server) => isOnServer(url, server));
}

export const isSingleSignOn = (url: string) => url.includes('/aaapi/sso.svc/');
export const isTokenPath = (url: string) => url.includes(ApiPaths.JWT_USER_AUTHORIZE);

/**
 * Path of the request that updates the number on the app icon. It's sent after a device has been
 * registered.
 */
export const BADGE_REFRESH_PATH = '/api/badgecount/refresh';

/**
 * Returns whether a request only accompanies a sign-in or logout. If such a request fails, the
 * sign-in or logout is still complete.
 */
export function startsOrEndsSession(url: string) {
  const paths = [ApiPaths.LOGOUT_URL, ApiPaths.GET_INCOMPLETE_AUTH_URL, BADGE_REFRESH_PATH];
  return paths.some((path) => url.includes(path));
}

/**
 * Returns whether a request is part of a sign-in or of an identity verification. Users can't do
 * anything else until such a request ends.
 */
export function verifiesIdentity(url: string) {
  const paths = ['khAuthSession', '/api/helpdesk-auth/'];
  return isOnServer(url, rdsUrl) || paths.some((path) => url.includes(path));
}

/**
 * Formats a request for the console log. Omits the query, and the token that some paths contain.
 */
export function withoutSecrets(method: string, url: string) {
  const path = url.replace(/[?#].*/, '').replace(/^https?:\/\/[^/]*/, '');
  return `${method} ${path.replace(/(khAuthSession\/)[^/]+/, '$1…')}`;
}

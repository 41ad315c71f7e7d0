import { environment } from '../../../settings/environment';
import { StorageKeys } from '../constants/storage-keys';

/**
 * Returns whether a link may sign in a user at this server. Anybody can create a link, so only
 * known servers are accepted.
 */
export function isTrustedServer(url: string) {
  const server = parse(url);
  if (!server) return false;
  const isLocal = environment.trustsLocalhost && server.hostname === 'localhost';
  const isSafe = server.protocol === 'https:' || (server.protocol === 'http:' && isLocal);
  const known = [...environment.trustedServers, localStorage.getItem(StorageKeys.BASE_URL) ?? ''];
  return isSafe && known.some((one) => parse(one)?.origin === server.origin);
}

function parse(url: string) {
  try {
    return new URL(url);
  } catch {
    return undefined;
  }
}

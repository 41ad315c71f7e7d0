import { StorageKeys } from '../constants/storage-keys';
import { isTrustedServer } from './trusted-servers';

/**
 * Data in the page's address that signs in a user. Such links are created by other deployments of
 * this application, and by the server's own sign-in page.
 */
interface SessionLink {
  refreshToken: string;
  /** Address of the server. If omitted, the stored address is used. */
  baseUrl?: string;
  /** IDs of the entries in the user's customized main menu, as JSON. */
  menuItems?: string;
  /** Time at which the link was created, in ms. Only links of this application contain it. */
  time?: string;
}

/**
 * In ms. A link expires after this time. Otherwise, opening an old link hours later could sign in
 * another user.
 */
const LIFETIME = 60_000;
/** Maximum number of stored hashes. They belong to used links and to signed-out sessions. */
const MAX_HASHES = 1000;

/**
 * Prefix for hashing the token of a signed-out session. It distinguishes this hash from that of a
 * used link.
 */
const SIGNED_OUT = 'signed out ';

const names = ['refreshToken', 'baseUrl', 'menuItems', 'time'] as const;
const pages = { mainmenu: /\/mainmenu$/, login: /\/login(\/[^/]*)?$/ };

const openedAt = Date.now();
/**
 * The link in the page's address. It's removed from the address before any other code runs, because
 * that code could read the token there.
 */
let link = takeFromAddress();

function takeFromAddress() {
  const { pathname, search, hash } = location;
  const query = new URLSearchParams(search);
  if (!query.has('refreshToken')) return undefined;
  const values = names.map((name) => [name, query.get(name) || undefined]);
  for (const name of names) query.delete(name);
  const rest = query.toString();
  history.replaceState(history.state, '', pathname + (rest && `?${rest}`) + hash);
  return { pathname, ...(Object.fromEntries(values) as Partial<SessionLink>) };
}

/**
 * Returns whether the page was opened by a link that is allowed to sign in a user. Anybody can
 * create such a link, so only recent links are accepted. A link to the main menu must also contain
 * the address of a trusted server.
 */
export function hasSessionLink(page: keyof typeof pages) {
  const { pathname = '', refreshToken, baseUrl, time = openedAt } = link ?? {};
  const isRecent = Math.abs(Date.now() - Number(time)) < LIFETIME;
  const isMeant = page === 'login' || isTrustedServer(baseUrl ?? '');
  return pages[page].test(pathname) && !!refreshToken && isRecent && isMeant;
}

/**
 * Returns the link, or undefined if it was already used in this browser. The browser's history
 * still contains the link, so the next user of the computer could open it again.
 */
export async function takeSessionLink(page: keyof typeof pages): Promise<SessionLink | undefined> {
  if (!hasSessionLink(page)) return undefined;
  const sessionLink = link as SessionLink;
  link = undefined;
  const { refreshToken, time = '' } = sessionLink;
  // Hash the token together with the time. Users who switch to another deployment and back return
  // with the same token in a new link, and this link must be accepted.
  const linkHash = await hashOf(refreshToken + time);
  const rejectedHashes = [linkHash, await hashOf(SIGNED_OUT + refreshToken)];
  if (storedHashes().some((hash) => rejectedHashes.includes(hash))) return undefined;
  // Also store the hash of the token without the time. Otherwise, the link could be used again by
  // removing the time from it.
  storeHashes(linkHash, await hashOf(refreshToken));
  return sessionLink;
}

/**
 * Makes this browser reject all links that contain the token of a signed-out session, even if the
 * links haven't expired yet.
 */
export async function refuseSessionLinks(refreshToken: string) {
  storeHashes(await hashOf(SIGNED_OUT + refreshToken));
}

function storedHashes() {
  return (localStorage.getItem(StorageKeys.USED_LINKS) ?? '').split(' ').filter(Boolean);
}

function storeHashes(...hashes: string[]) {
  const all = new Set([...hashes, ...storedHashes()]);
  localStorage.setItem(StorageKeys.USED_LINKS, [...all].slice(0, MAX_HASHES).join(' '));
}

async function hashOf(text: string) {
  const bytes = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text));
  return btoa(String.fromCharCode(...new Uint8Array(bytes)));
}

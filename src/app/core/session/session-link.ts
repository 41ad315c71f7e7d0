import { StorageKeys } from '../constants/storage-keys';
import { isTrustedServer } from './trusted-servers';

/**
 * Session data in the address. Another deployment or the server's sign-in page creates such links.
 */
interface SessionLink {
  refreshToken: string;
  /** Address of the server. If omitted, the stored address is used. */
  baseUrl?: string;
  /** The user's own main menu, as JSON. */
  menuItems?: string;
  /** Time at which the link was created, in ms. Only links of this application contain it. */
  time?: string;
}

/** In ms. An old link must not replace the current user hours later. */
const LIFETIME = 60_000;
/** Number of hashes that are kept of used links and signed-out sessions. */
const MAX_HASHES = 1000;

/** Precedes the token in the hash of a signed-out session. */
const SIGNED_OUT = 'signed out ';

const names = ['refreshToken', 'baseUrl', 'menuItems', 'time'] as const;
const pages = { mainmenu: /\/mainmenu$/, login: /\/login(\/[^/]*)?$/ };

const openedAt = Date.now();
/** Read the link before anything else runs, because other code can read a token in the address. */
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
 * Returns whether the page was opened by a link that may sign in its user. The link isn't trusted
 * by itself, because anybody can create one.
 */
export function hasSessionLink(page: keyof typeof pages) {
  const { pathname = '', refreshToken, baseUrl, time = openedAt } = link ?? {};
  const isRecent = Math.abs(Date.now() - Number(time)) < LIFETIME;
  const isMeant = page === 'login' || isTrustedServer(baseUrl ?? '');
  return pages[page].test(pathname) && !!refreshToken && isRecent && isMeant;
}

/**
 * Returns the link once in this browser, because the browser's history stores addresses that the
 * next user could open.
 */
export async function takeSessionLink(page: keyof typeof pages): Promise<SessionLink | undefined> {
  if (!hasSessionLink(page)) return undefined;
  const sessionLink = link as SessionLink;
  link = undefined;
  const { refreshToken, time = '' } = sessionLink;
  // Include the time, because users who switch to another deployment and back return with the same
  // token and a new time.
  const linkHash = await hashOf(refreshToken + time);
  const rejectedHashes = [linkHash, await hashOf(SIGNED_OUT + refreshToken)];
  if (storedHashes().some((hash) => rejectedHashes.includes(hash))) return undefined;
  // Also store the hash of the token alone. Otherwise, the link would work again without its time.
  storeHashes(linkHash, await hashOf(refreshToken));
  return sessionLink;
}

/**
 * Makes this browser reject links with the token of a signed-out session, whatever time they
 * contain.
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

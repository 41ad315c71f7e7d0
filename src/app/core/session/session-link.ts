import { StorageKeys } from '../constants/storage-keys';
import { isTrustedServer } from './trusted-servers';

/** A session that another deployment, or the server's own sign-in page, hands over in the address. */
interface SessionLink {
  refreshToken: string;
  /** Absent where the known server hands it over. */
  baseUrl?: string;
  /** The person's own main menu, as JSON. */
  menuItems?: string;
  /** When it was made, in ms. Only our own links say so. */
  time?: string;
}

/** In ms. Whoever is signed in when a link opens would otherwise become somebody else hours later. */
const LIFETIME = 60_000;
/** Number of hashes that are kept of used links and signed-out sessions. */
const MOST = 1000;

/** Precedes the token in the hash of a signed-out session. */
const SIGNED_OUT = 'signed out ';

const names = ['refreshToken', 'baseUrl', 'menuItems', 'time'] as const;
const pages = { mainmenu: /\/mainmenu$/, login: /\/login(\/[^/]*)?$/ };

const openedAt = Date.now();
/** Ahead of anything else: as long as the token stands in the address, others may read it there. */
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

/** Whether the page was opened by a link that may hand a session over to it. Anybody can write a link. */
export function hasSessionLink(page: keyof typeof pages) {
  const { pathname = '', refreshToken, baseUrl, time = openedAt } = link ?? {};
  const isRecent = Math.abs(Date.now() - Number(time)) < LIFETIME;
  const isMeant = page === 'login' || isTrustedServer(baseUrl ?? '');
  return pages[page].test(pathname) && !!refreshToken && isRecent && isMeant;
}

/** Returns the link once in this browser: the browser's history keeps addresses for the next user. */
export async function takeSessionLink(page: keyof typeof pages): Promise<SessionLink | undefined> {
  if (!hasSessionLink(page)) return undefined;
  const taken = link as SessionLink;
  link = undefined;
  const { refreshToken, time = '' } = taken;
  // Users who switch to another deployment and back return with the same token and a new time.
  const ofLink = await hashOf(refreshToken + time);
  const refused = [ofLink, await hashOf(SIGNED_OUT + refreshToken)];
  if (storedHashes().some((hash) => refused.includes(hash))) return undefined;
  // The token alone is stored too, so that the link doesn't count again once its time is removed.
  storeHashes(ofLink, await hashOf(refreshToken));
  return taken;
}

/** After a logout, this browser accepts no link with that session's token, whatever time the link contains. */
export async function refuseSessionLinks(refreshToken: string) {
  storeHashes(await hashOf(SIGNED_OUT + refreshToken));
}

function storedHashes() {
  return (localStorage.getItem(StorageKeys.USED_LINKS) ?? '').split(' ').filter(Boolean);
}

function storeHashes(...hashes: string[]) {
  const all = new Set([...hashes, ...storedHashes()]);
  localStorage.setItem(StorageKeys.USED_LINKS, [...all].slice(0, MOST).join(' '));
}

async function hashOf(text: string) {
  const bytes = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text));
  return btoa(String.fromCharCode(...new Uint8Array(bytes)));
}

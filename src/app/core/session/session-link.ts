import { StorageKeys } from '../vocabulary/storage-keys';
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
/** So many links are remembered as used. */
const MOST = 100;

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

/** Gives it once in this browser: the browser's history keeps addresses for whoever comes next. */
export async function takeSessionLink(page: keyof typeof pages): Promise<SessionLink | undefined> {
  if (!hasSessionLink(page)) return undefined;
  const taken = link as SessionLink;
  link = undefined;
  // Whoever goes over to another deployment and back takes the same token along again.
  const digest = await hashOf(taken.refreshToken + (taken.time ?? ''));
  const used = (localStorage.getItem(StorageKeys.USED_LINKS) ?? '').split(' ').filter(Boolean);
  if (used.includes(digest)) return undefined;
  localStorage.setItem(StorageKeys.USED_LINKS, [digest, ...used].slice(0, MOST).join(' '));
  return taken;
}

async function hashOf(text: string) {
  const bytes = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text));
  return btoa(String.fromCharCode(...new Uint8Array(bytes)));
}

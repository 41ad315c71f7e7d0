import { MenuItems, type MenuEntry } from '../core/constants/menu-items';
import { ModuleCatalog } from '../core/constants/modules';

/** The menu entry that an address belongs to, if any. Where it may be one of several, the one in use stays. */
export function menuEntryForUrl(path: string, activeEntry?: MenuEntry) {
  // Work items are reached from the inbox, a batch of expirations from the single one: neither has an entry.
  const segments = path
    .replace(/^\/grantor\b.*/, '/approver/requests')
    .replace('/batch-change-account-expiration', '/account-expiration')
    .split('/')
    .slice(1);
  const bestMatch = Math.max(
    ...MenuItems.menuItems.map((entry) => matchingSegmentCount(entry, segments)),
  );
  if (!bestMatch) return undefined;
  if (activeEntry && matchingSegmentCount(activeEntry, segments) === bestMatch) return activeEntry;
  const bestEntries = MenuItems.menuItems.filter(
    (entry) => matchingSegmentCount(entry, segments) === bestMatch,
  );
  return bestEntries.find(({ subModule }) => !subModule) ?? bestEntries[0];
}

/** How many segments an address shares with the entry's first page. That page itself fits best. */
function matchingSegmentCount(entry: MenuEntry, segments: string[]) {
  const entrySegments = [ModuleCatalog.getPrefix(entry), entry.subModule, entry.url].filter(
    Boolean,
  );
  if (entrySegments.join('/') === segments.join('/')) return Infinity;
  const differing = entrySegments.findIndex((segment, at) => segment !== segments[at]);
  return differing < 0 ? entrySegments.length : differing;
}

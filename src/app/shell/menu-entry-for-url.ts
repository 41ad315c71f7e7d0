import { MenuItems, type MenuEntry } from '../core/constants/menu-items';
import { ModuleCatalog } from '../core/constants/modules';

/**
 * Returns the menu entry for a path, or undefined if there is none. If several entries match
 * equally well, the active one is preferred.
 */
export function menuEntryForUrl(path: string, activeEntry?: MenuEntry) {
  // The work queue and the batch change of account expirations have no menu entries. Use the
  // entries of the pages from which users open them.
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

/**
 * Counts the leading segments that a path shares with the entry's first page. Returns `Infinity` if
 * the path is exactly that page.
 */
function matchingSegmentCount(entry: MenuEntry, segments: string[]) {
  const entrySegments = [ModuleCatalog.getPrefix(entry), entry.subModule, entry.url].filter(
    Boolean,
  );
  if (entrySegments.join('/') === segments.join('/')) return Infinity;
  const differing = entrySegments.findIndex((segment, at) => segment !== segments[at]);
  return differing < 0 ? entrySegments.length : differing;
}

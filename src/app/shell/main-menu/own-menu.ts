import type { AuthorizationEntry } from '../../core/session/menu-authorization';
import type { MenuId } from '../../core/constants/menu-ids';
import type { MenuEntry } from '../../core/constants/menu-items';

/**
 * Returns the menu IDs from a stored value, without duplicates. If the value isn't a list of IDs,
 * returns an empty list.
 */
export function parseMenuIds(stored: unknown): MenuId[] {
  const isMenu = Array.isArray(stored) && stored.every((id) => typeof id === 'number');
  return isMenu ? [...new Set(stored as MenuId[])] : [];
}

export function menuIdsOf(entries: MenuEntry[]) {
  return [...new Set(entries.map(({ id }) => id))];
}

/**
 * Returns the user's menu without the entries that they may no longer open. If the user hasn't
 * customized the menu yet, returns all available entries.
 */
export function authorizedMenuIds(
  own: MenuId[],
  available: MenuEntry[],
  authorizations: AuthorizationEntry[],
) {
  if (!own.length) return menuIdsOf(available);
  const unauthorized = authorizations.filter((entry) => !entry.userIsAuthorized);
  return own.filter((id) => !unauthorized.some(({ mobileMenuItem }) => mobileMenuItem === id));
}

/**
 * Returns the menu entries with these IDs. If several entries share an ID, only the last one is
 * used.
 */
export function menuEntriesForIds(own: MenuId[], available: MenuEntry[]) {
  return own
    .map((id) => available.findLast((entry) => entry.id === id))
    .filter((entry) => entry !== undefined);
}

export function moveMenuId(own: MenuId[], id: MenuId, to: MenuId) {
  const at = own.indexOf(to);
  return own.filter((one) => one !== id).toSpliced(at, 0, id);
}

import type { AuthorizationEntry } from '../../core/session/menu-authorization';
import type { MenuId } from '../../core/constants/menu-ids';
import type { MenuEntry } from '../../core/constants/menu-items';

/** A person's own menu: ids in their order, each once. Anything else that is stored counts as none. */
export function parseMenuIds(stored: unknown): MenuId[] {
  const isMenu = Array.isArray(stored) && stored.every((id) => typeof id === 'number');
  return isMenu ? [...new Set(stored as MenuId[])] : [];
}

export function menuIdsOf(entries: MenuEntry[]) {
  return [...new Set(entries.map(({ id }) => id))];
}

/** At first everything that the person may open; later without what they have lost. */
export function authorizedMenuIds(
  own: MenuId[],
  available: MenuEntry[],
  authorizations: AuthorizationEntry[],
) {
  if (!own.length) return menuIdsOf(available);
  const unauthorized = authorizations.filter((entry) => !entry.userIsAuthorized);
  return own.filter((id) => !unauthorized.some(({ mobileMenuItem }) => mobileMenuItem === id));
}

/** Several entries may share an id: the last one stands for them. */
export function menuEntriesForIds(own: MenuId[], available: MenuEntry[]) {
  return own
    .map((id) => available.findLast((entry) => entry.id === id))
    .filter((entry) => entry !== undefined);
}

/** Puts one id where another one is now. */
export function moveMenuId(own: MenuId[], id: MenuId, to: MenuId) {
  const at = own.indexOf(to);
  return own.filter((one) => one !== id).toSpliced(at, 0, id);
}

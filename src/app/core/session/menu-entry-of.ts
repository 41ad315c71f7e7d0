import { MenuItems, type MenuEntry } from '../constants/menu-items';
import { ModuleCatalog } from '../constants/modules';
import type { AuthService } from './auth.service';

/**
 * Returns the menu entry for pages at `/prefix/subModule`. Prefers the selected entry, because it
 * also contains the server's authorization data.
 */
export function menuEntryOf(auth: AuthService, prefix: string, subModule: string) {
  const isMeant = (entry: MenuEntry | undefined) =>
    !!entry &&
    ModuleCatalog.getPrefix(entry) === prefix &&
    ModuleCatalog.getVerificationSegment(entry) === subModule;
  return [auth.selectedMenuEntry(), ...MenuItems.menuItems].find(isMeant);
}

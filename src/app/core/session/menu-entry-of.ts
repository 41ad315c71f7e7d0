import { MenuItems, type MenuEntry } from '../constants/menu-items';
import { ModuleCatalog } from '../constants/modules';
import type { AuthService } from './auth.service';

/** The menu entry whose pages lie at `/prefix/subModule`. The one in use also knows what the server said of it. */
export function menuEntryOf(auth: AuthService, prefix: string, subModule: string) {
  const isMeant = (entry: MenuEntry | undefined) =>
    !!entry &&
    ModuleCatalog.getPrefix(entry) === prefix &&
    ModuleCatalog.getProofSegment(entry) === subModule;
  return [auth.selectedMenuEntry(), ...MenuItems.menuItems].find(isMeant);
}

import { inject, Injector } from '@angular/core';
import { AuthService } from '../../core/session/auth.service';
import { menuEntryOf } from '../../core/session/menu-entry-of';
import { LockedOutRoad } from './roads/locked-out.road';
import { SignedInRoad } from './roads/signed-in.road';
import type { PageRoad } from './road';

/** Finds the menu entry of an address, and the road on which people prove who they are for it. */
export function pageRoads() {
  const auth = inject(AuthService);
  const injector = inject(Injector);
  return ({ module, 'sub-module': subModule }: Partial<Record<string, string>>) => {
    const entry = menuEntryOf(auth, module ?? '', subModule ?? '');
    if (!entry) return undefined;
    auth.selectedMenuEntry.set(entry);
    const road: PageRoad = injector.get<PageRoad>(auth.loggedIn() ? SignedInRoad : LockedOutRoad);
    return { entry, road, address: `/${module}/${subModule}` };
  };
}

import { effect, inject, Injector, runInInjectionContext, untracked } from '@angular/core';
import { Router, type Route, type Routes } from '@angular/router';
import { preload } from '../core/events/preload';
import { AuthService } from '../core/session/auth.service';
import { StorageService } from '../core/storage/storage.service';
import { ModuleCatalog } from '../core/constants/modules';
import { authorizedMenuIds, menuEntriesForIds, parseMenuIds } from './main-menu/own-menu';
import { MenuNavigation } from './menu-navigation.service';

/** Fetches the main menu and the first page of each entry on it, in the person's order. Modules need do nothing. */
export function preloadOwnMenu() {
  const auth = inject(AuthService);
  const injector = inject(Injector);
  const menu = inject(MenuNavigation);
  const { config } = inject(Router);
  const storage = inject(StorageService);

  effect(() => {
    const authorizations = auth.menuAuthEntries();
    const available = menu.authorized();
    if (!authorizations || !available) return;
    const stored = untracked(() => parseMenuIds(storage.localGet<unknown>(auth.mainMenuKey)));
    const entries = menuEntriesForIds(
      authorizedMenuIds(stored, available, authorizations),
      available,
    );
    const paths = ['/mainmenu', ...entries.map((entry) => ModuleCatalog.getFirstPage(entry))];
    preload(...paths.map((path) => () => loadPage(config, segmentsOf(path), injector)));
  });
}

/** Follows an address through the tables and loads the code on its way. No guard runs and no page is made. */
async function loadPage(routes: Routes, segments: string[], injector: Injector) {
  const call = (load?: () => unknown) => load && runInInjectionContext(injector, load);
  for (const route of routes) {
    const rest = remainingSegments(route, segments);
    if (!rest) continue;
    const loaded = (await call(route.loadChildren)) as Routes | { default: Routes } | undefined;
    const children = loaded && 'default' in loaded ? loaded.default : (loaded ?? route.children);
    if (children ? await loadPage(children, rest, injector) : !rest.length) {
      await call(route.loadComponent);
      return true;
    }
  }
  return false;
}

/** What the route leaves of the address. Undefined when it is not the address's. */
function remainingSegments({ path = '' }: Route, segments: string[]) {
  if (path === '**') return [];
  const parts = segmentsOf(path);
  const isMatch = parts.every((part, at) =>
    part.startsWith(':') ? segments[at] : part === segments[at],
  );
  return isMatch ? segments.slice(parts.length) : undefined;
}

function segmentsOf(path: string) {
  return path.split('/').filter(Boolean);
}

import { effect, inject, Injector, runInInjectionContext, untracked } from '@angular/core';
import { Router, type Route, type Routes } from '@angular/router';
import { preload } from '../core/events/preload';
import { AuthService } from '../core/session/auth.service';
import { StorageService } from '../core/storage/storage.service';
import { ModuleCatalog } from '../core/constants/modules';
import { authorizedMenuIds, menuEntriesForIds, parseMenuIds } from './main-menu/own-menu';
import { MenuNavigation } from './menu-navigation.service';

/**
 * Functions that create the first `Intl` object of each kind. On a phone, this takes about 30 ms per
 * kind, and later objects take no time. Without these functions, the code of "My Apps" would create
 * the first objects all at once while it loads, and block the browser.
 */
const createFirstFormats = [
  () => Promise.resolve(new Intl.Collator()),
  () => Promise.resolve(new Intl.NumberFormat()),
  () => Promise.resolve(new Intl.DateTimeFormat()),
];

/**
 * Preloads the code of the main menu and of its entries' first pages, in the order of the user's
 * menu.
 */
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
    preload(
      ...createFirstFormats,
      ...paths.map((path) => () => loadPage(config, segmentsOf(path), injector)),
    );
  });
}

/**
 * Finds the route for a URL and loads its code, without running guards or creating the page.
 * Returns whether a route was found.
 */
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

/**
 * Returns the URL segments that remain after the route's own path. Returns undefined if the route
 * doesn't match.
 */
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

import type { ActivatedRouteSnapshot } from '@angular/router';
import { MenuItems, type MenuEntry } from '../core/constants/menu-items';
import { ModuleCatalog } from '../core/constants/modules';

/** The pages that several entries share, by the last segment of their address. */
export type FlowStep =
  | 'userselection'
  | 'adminaction'
  | 'user-action'
  | 'connectors'
  | 'password-action'
  | 'ou-action'
  | 'user-role-list'
  | 'summary-action';

export function lifecycleEntry(subModule: string | undefined) {
  return MenuItems.menuItems.find(
    (entry) => ModuleCatalog.getPrefix(entry) === 'lcm' && entry.subModule === subModule,
  );
}

/** Every address of an entry begins with its sub-module. */
export function entryOfRoute({ url }: ActivatedRouteSnapshot) {
  return lifecycleEntry(url[0]?.path);
}

/** A step of an entry, or without one the entry's own page. */
export function lifecycleUrl({ subModule }: MenuEntry, step?: string) {
  return ['/lcm', subModule, step].filter(Boolean).join('/');
}

/** Where an action goes on that is carried out at once. Enabling has no options then. */
export function directActionUrl(entry: MenuEntry) {
  return lifecycleUrl(entry, entry.subModule === 'enable' ? 'connectors' : entry.redirectUrl);
}

/** Where an action goes on that is filed as a request. */
export function requestActionUrl(entry: MenuEntry) {
  return lifecycleUrl(entry, 'user-action');
}

const stepsAfterOptions: Partial<Record<string, readonly FlowStep[]>> = {
  enable: ['connectors'],
  disable: ['connectors'],
  delete: ['connectors'],
  rehire: ['password-action', 'ou-action', 'summary-action'],
  transfer: ['user-role-list', 'summary-action'],
  'account-expiration': ['connectors'],
};

export function urlAfterOptions(entry: MenuEntry) {
  return lifecycleUrl(entry, stepsAfterOptions[entry.subModule ?? '']?.[0]);
}

/** All that is asked between the choice of a person and the entry's own page, in order. */
export function flowSteps(entry: MenuEntry, isAdmin: boolean): readonly FlowStep[] {
  const hasOptions = !isAdmin || directActionUrl(entry) === requestActionUrl(entry);
  const later = stepsAfterOptions[entry.subModule ?? ''] ?? [];
  return ['adminaction', ...(hasOptions ? (['user-action'] as const) : []), ...later];
}

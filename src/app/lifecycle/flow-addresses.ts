import type { ActivatedRouteSnapshot } from '@angular/router';
import { MenuItems, type MenuEntry } from '../core/constants/menu-items';
import { ModuleCatalog } from '../core/constants/modules';

/** Pages that several lifecycle actions share, by the last segment of their URL. */
export type FlowStep =
  | 'userselection'
  | 'adminaction'
  | 'user-action'
  | 'connectors'
  | 'password-action'
  | 'ou-action'
  | 'user-role-list'
  | 'summary-action';

/**
 * Returns the menu entry of a lifecycle action. `subModule` is the part of the URL that identifies
 * the action, such as "transfer".
 */
export function lifecycleEntry(subModule: string | undefined) {
  return MenuItems.menuItems.find(
    (entry) => ModuleCatalog.getPrefix(entry) === 'lcm' && entry.subModule === subModule,
  );
}

/**
 * Returns the menu entry of the action that a page belongs to. The page's route begins with the
 * entry's sub-module, for example "transfer".
 */
export function entryOfRoute({ url }: ActivatedRouteSnapshot) {
  return lifecycleEntry(url[0]?.path);
}

/**
 * Returns the URL of a step. If `step` is omitted, returns the URL of the action's own page, such
 * as "/lcm/move-ou".
 */
export function lifecycleUrl({ subModule }: MenuEntry, step?: string) {
  return ['/lcm', subModule, step].filter(Boolean).join('/');
}

/**
 * Returns the URL of the next page if the action is carried out immediately. For "enable", this
 * skips the page for options, because there are none to select.
 */
export function directActionUrl(entry: MenuEntry) {
  return lifecycleUrl(entry, entry.subModule === 'enable' ? 'connectors' : entry.redirectUrl);
}

/** Returns the URL of the next page if the action is sent as a request. */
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

/** Returns the URL of the page that follows the page for options. */
export function urlAfterOptions(entry: MenuEntry) {
  return lifecycleUrl(entry, stepsAfterOptions[entry.subModule ?? '']?.[0]);
}

/**
 * Returns the steps after the selection of a user, in their order. The action's own page, such as
 * "/lcm/move-ou", isn't included.
 */
export function flowSteps(entry: MenuEntry, isAdmin: boolean): readonly FlowStep[] {
  const hasOptions = !isAdmin || directActionUrl(entry) === requestActionUrl(entry);
  const later = stepsAfterOptions[entry.subModule ?? ''] ?? [];
  return ['adminaction', ...(hasOptions ? (['user-action'] as const) : []), ...later];
}

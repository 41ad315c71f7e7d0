import { inject } from '@angular/core';
import { Router, type CanActivateFn, type Route, type Routes } from '@angular/router';
import { keptChoices } from '../core/storage/choices';
import { StorageService } from '../core/storage/storage.service';
import { addressOf, entryOfRoute, stepsOf, type Step } from './flow-addresses';
import { choicesFor, lifecycleTarget } from './lifecycle-target';
import { passwordChoice } from './rehire/password-choice';
import { storedRole } from './transfer/transfer-role';

const hasEntry: CanActivateFn = (route) =>
  !!entryOfRoute(route) || inject(Router).parseUrl('/mainmenu');

/**
 * A typed address, or the browser's Forward after a change, leads to the last page of an action, which would carry it out
 * without its reason, its systems and its warning. So a page opens once the steps before it were taken for this person,
 * and otherwise the first one that wasn't.
 */
const isInOrder: CanActivateFn = (route) => {
  const entry = entryOfRoute(route);
  const target = lifecycleTarget.read(route);
  if (!entry || !target?.chosenFor) return true;
  const { chosenFor, isAdmin, passed = [] } = target;
  const page = route.url[1]?.path;
  // After a reload the password has to be typed again.
  const { isLost } = passwordChoice(keptChoices(() => choicesFor(entry, target)));
  const isTaken = (step: Step) =>
    passed.includes(step) && !(step === 'password-action' && isLost());
  const missing =
    chosenFor === entry.subModule
      ? stepsOf(entry, isAdmin).find((step) => step === page || !isTaken(step))
      : 'userselection';
  return !missing || missing === page || inject(Router).parseUrl(addressOf(entry, missing));
};

const hasRole: CanActivateFn = (route) =>
  entryOfRoute(route)?.subModule !== 'transfer' ||
  !!storedRole(inject(StorageService)) ||
  inject(Router).parseUrl('/lcm/transfer/user-role-list');

/** A page of the entry that its address begins with. */
function entryPage(path: string, loadComponent: Route['loadComponent']): Route {
  return {
    path,
    title: (route) => entryOfRoute(route)?.title ?? '',
    canActivate: [hasEntry],
    loadComponent,
  };
}

/** The same, about a person. Who comes without one chooses one first. */
function personPage(
  path: string,
  loadComponent: Route['loadComponent'],
  ...guards: CanActivateFn[]
): Route {
  return {
    ...entryPage(path, loadComponent),
    canActivate: [hasEntry, lifecycleTarget.guard, isInOrder, ...guards],
  };
}

export default [
  entryPage(':sub-module/userselection', () => import('./pages').then((m) => m.UserSelectionPage)),
  personPage(':sub-module/adminaction', () => import('./pages').then((m) => m.AdminActionPage)),
  personPage(':sub-module/user-action', () => import('./pages').then((m) => m.UserActionPage)),
  personPage(':sub-module/connectors', () => import('./pages').then((m) => m.UserSelectionForPage)),
  personPage(':sub-module/password-action', () =>
    import('./pages').then((m) => m.PasswordActionPage),
  ),
  personPage(':sub-module/ou-action', () => import('./pages').then((m) => m.OuActionPage)),
  personPage(':sub-module/user-role-list', () => import('./pages').then((m) => m.UserRoleListPage)),
  personPage(
    ':sub-module/summary-action',
    () => import('./pages').then((m) => m.SummaryActionPage),
    hasRole,
  ),
  personPage('move-ou', () => import('./pages').then((m) => m.MoveOuPage)),

  personPage('update-profile', () => import('./pages').then((m) => m.UpdateProfilePage)),
  personPage('direct-reports', () => import('./pages').then((m) => m.DirectReportsPage)),
  personPage('account-expiration', () => import('./pages').then((m) => m.AccountExpirationPage)),
  personPage('workflow-participation', () =>
    import('./pages').then((m) => m.WorkflowParticipationPage),
  ),
  personPage('remove-access', () => import('./pages').then((m) => m.RemoveAccessPage)),
  {
    path: 'batch-change-account-expiration',
    title: 'Batch Change Account Expiration',
    loadComponent: () => import('./pages').then((m) => m.BatchChangeAccountExpirationPage),
  },
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
] satisfies Routes;

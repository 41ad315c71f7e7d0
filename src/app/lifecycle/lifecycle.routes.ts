import { inject } from '@angular/core';
import {
  Router,
  type ActivatedRouteSnapshot,
  type CanActivateFn,
  type Routes,
} from '@angular/router';
import { lazyPages } from '../core/events/preload';
import { savedDraft } from '../core/storage/draft-store';
import { StorageService } from '../core/storage/storage.service';
import { lifecycleUrl, entryOfRoute, flowSteps, type FlowStep } from './flow-addresses';
import { lifecycleDraftKey, lifecycleTarget } from './lifecycle-target';
import { rehirePasswordDraft } from './rehire/password-choice';
import { storedRole } from './transfer/transfer-role';

const page = lazyPages(() => import('./pages'));

const hasEntry: CanActivateFn = (route) =>
  !!entryOfRoute(route) || inject(Router).parseUrl('/mainmenu');

/**
 * Guard that prevents users from skipping steps. The browser's Forward button could open the last
 * page of an action. The user could then carry out the action without selecting a reason or
 * systems, and without seeing its warning. If a step isn't completed for the selected user, the
 * guard opens that step instead.
 */
const hasCompletedSteps: CanActivateFn = (route) => {
  const entry = entryOfRoute(route);
  const target = lifecycleTarget.read(route);
  if (!entry || !target?.chosenFor) return true;
  const { chosenFor, isAdmin, passed = [] } = target;
  const page = route.url[1]?.path;
  // Passwords are stored only in memory. After a reload, the password step therefore counts as not
  // completed, so that the user enters the password again.
  const { isPasswordLost } = rehirePasswordDraft(
    savedDraft(() => lifecycleDraftKey(entry, target)),
  );
  const isCompleted = (step: FlowStep) =>
    passed.includes(step) && !(step === 'password-action' && isPasswordLost());
  const missing =
    chosenFor === entry.subModule
      ? flowSteps(entry, isAdmin).find((step) => step === page || !isCompleted(step))
      : 'userselection';
  return !missing || missing === page || inject(Router).parseUrl(lifecycleUrl(entry, missing));
};

const hasRole: CanActivateFn = (route) =>
  entryOfRoute(route)?.subModule !== 'transfer' ||
  !!storedRole(inject(StorageService)) ||
  inject(Router).parseUrl('/lcm/transfer/user-role-list');

/**
 * Common properties of all routes that begin with the sub-module of a menu entry, such as
 * "transfer".
 */
const entryRoute = {
  title: (route: ActivatedRouteSnapshot) => entryOfRoute(route)?.title ?? '',
  canActivate: [hasEntry],
};
/**
 * Common properties of the routes that need a selected user. If there is none, the page for
 * selecting a user opens.
 */
const userRoute = {
  ...entryRoute,
  canActivate: [hasEntry, lifecycleTarget.guard, hasCompletedSteps],
};

export default [
  { path: ':sub-module/userselection', ...entryRoute, ...page((m) => m.UserSelectionPage) },
  { path: ':sub-module/adminaction', ...userRoute, ...page((m) => m.AdminActionPage) },
  { path: ':sub-module/user-action', ...userRoute, ...page((m) => m.UserActionPage) },
  { path: ':sub-module/connectors', ...userRoute, ...page((m) => m.UserSelectionForPage) },
  { path: ':sub-module/password-action', ...userRoute, ...page((m) => m.PasswordActionPage) },
  { path: ':sub-module/ou-action', ...userRoute, ...page((m) => m.OuActionPage) },
  { path: ':sub-module/user-role-list', ...userRoute, ...page((m) => m.UserRoleListPage) },
  {
    path: ':sub-module/summary-action',
    ...userRoute,
    canActivate: [...userRoute.canActivate, hasRole],
    ...page((m) => m.SummaryActionPage),
  },
  { path: 'move-ou', ...userRoute, ...page((m) => m.MoveOuPage) },

  { path: 'update-profile', ...userRoute, ...page((m) => m.UpdateProfilePage) },
  { path: 'direct-reports', ...userRoute, ...page((m) => m.DirectReportsPage) },
  { path: 'account-expiration', ...userRoute, ...page((m) => m.AccountExpirationPage) },
  { path: 'workflow-participation', ...userRoute, ...page((m) => m.WorkflowParticipationPage) },
  { path: 'remove-access', ...userRoute, ...page((m) => m.RemoveAccessPage) },
  {
    path: 'batch-change-account-expiration',
    title: 'Batch Change Account Expiration',
    ...page((m) => m.BatchChangeAccountExpirationPage),
  },
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
] satisfies Routes;

import { inject } from '@angular/core';
import { Router, type CanActivateFn, type Route, type Routes } from '@angular/router';
import { entryOfRoute } from './flow-addresses';
import { lifecycleTarget } from './lifecycle-target';

const hasEntry: CanActivateFn = (route) =>
  !!entryOfRoute(route) || inject(Router).parseUrl('/mainmenu');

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
function personPage(path: string, loadComponent: Route['loadComponent']): Route {
  return { ...entryPage(path, loadComponent), canActivate: [hasEntry, lifecycleTarget.guard] };
}

const notAvailable = () => import('../shared/not-available.page').then((m) => m.NotAvailablePage);

export default [
  entryPage(':sub-module/userselection', notAvailable),
  personPage(':sub-module/adminaction', notAvailable),
  personPage(':sub-module/user-action', notAvailable),
  personPage(':sub-module/connectors', notAvailable),
  personPage(':sub-module/password-action', notAvailable),
  personPage(':sub-module/ou-action', notAvailable),
  personPage(':sub-module/user-role-list', notAvailable),
  personPage(':sub-module/summary-action', notAvailable),
  personPage('move-ou', notAvailable),

  personPage('update-profile', notAvailable),
  personPage('direct-reports', notAvailable),
  personPage('account-expiration', notAvailable),
  personPage('workflow-participation', notAvailable),
  personPage('remove-access', notAvailable),
  {
    path: 'batch-change-account-expiration',
    title: 'Batch Change Account Expiration',
    loadComponent: notAvailable,
  },
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
] satisfies Routes;

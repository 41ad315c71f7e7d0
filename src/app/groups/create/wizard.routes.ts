/*
 * Defines the wizard's routes, whose pages are all picked from one module that is imported on
 * demand.
 */
import type { Routes } from '@angular/router';
import { lazyPages } from '../../core/events/preload';
import { hasGroupProperties } from './group-draft';

const page = lazyPages(() => import('./pages'));

const laterSteps: Routes = [
  { path: 'create/owners', title: 'New group: owners', ...page((m) => m.GroupOwnersPage) },
  { path: 'create/members', title: 'New group: members', ...page((m) => m.GroupMembersPage) },
  {
    path: 'create/memberships',
    title: 'New group: nested groups',
    ...page((m) => m.GroupMembershipsPage),
  },
  { path: 'create/final-result', title: 'New group: result', ...page((m) => m.FinalResultPage) },
];

/**
 * The properties route has no guard, because the properties that `hasGroupProperties` asks for are
 * entered there. Steps added to `laterSteps` get the guard automatically.
 */
export const wizardRoutes: Routes = [
  { path: 'create/properties', title: 'New group: info', ...page((m) => m.PropertiesPage) },
  ...laterSteps.map((route) => ({ ...route, canActivate: [hasGroupProperties] })),
];

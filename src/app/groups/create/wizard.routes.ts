import type { Routes } from '@angular/router';
import { hasGroupProperties } from './group-draft';

const canActivate = [hasGroupProperties];

export const wizardRoutes: Routes = [
  {
    path: 'create/properties',
    title: 'New group: info',
    loadComponent: () => import('./pages').then((m) => m.PropertiesPage),
  },
  {
    path: 'create/owners',
    title: 'New group: owners',
    canActivate,
    loadComponent: () => import('./pages').then((m) => m.GroupOwnersPage),
  },
  {
    path: 'create/members',
    title: 'New group: members',
    canActivate,
    loadComponent: () => import('./pages').then((m) => m.GroupMembersPage),
  },
  {
    path: 'create/memberships',
    title: 'New group: nested groups',
    canActivate,
    loadComponent: () => import('./pages').then((m) => m.GroupMembershipsPage),
  },
  {
    path: 'create/final-result',
    title: 'New group: result',
    canActivate,
    loadComponent: () => import('./pages').then((m) => m.FinalResultPage),
  },
];

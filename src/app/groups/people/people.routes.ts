/*
 * Defines the lazily loaded routes for viewing and changing a group's owners and members. The two
 * lists exist under both `groups/:id` and `create/menu`, which gives four routes, while the four
 * selection pages exist only under `groups/:id`. The selection pages share one component, which
 * learns its task from `data.selection`.
 */
import type { Route, Routes } from '@angular/router';
import { hasGroupInHand } from '../group-in-hand';
import type { userSelections } from './user-selections';

const canActivate = [hasGroupInHand];

/**
 * The key is checked against `userSelections` through a type-only import, so these routes don't
 * load the definitions at run time.
 */
function selecting(path: string, title: string, selection: keyof typeof userSelections): Route {
  const loadComponent = () => import('../pages').then((m) => m.UserSelectionPage);
  return { path: `groups/:id/${path}`, title, canActivate, data: { selection }, loadComponent };
}

/** The lists also lie under the wizard, for a group that was met there. */
export const peopleRoutes: Routes = [
  ...['groups/:id', 'create/menu'].flatMap((group) => [
    {
      path: `${group}/owners`,
      title: 'Group owners',
      canActivate,
      loadComponent: () => import('../pages').then((m) => m.OwnersPage),
    },
    {
      path: `${group}/members`,
      title: 'Group members',
      canActivate,
      loadComponent: () => import('../pages').then((m) => m.MembersPage),
    },
  ]),
  selecting('owners/add', 'Add owners', 'addOwners'),
  selecting('owners/edit', 'Remove owners', 'removeOwners'),
  selecting('members/add', 'Add members', 'addMembers'),
  selecting('members/edit', 'Remove members', 'removeMembers'),
];

import { inject } from '@angular/core';
import { Router, type ActivatedRouteSnapshot, type Route, type Routes } from '@angular/router';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { PASSWORD_CHANGE } from '../shared/passwords/password-change';
import { AssistedPasswordChange } from './assisted-password-change';
import { provenTarget, targetUser } from '../shared/help-desk/target.service';

const entryOf = ({ url }: ActivatedRouteSnapshot) =>
  menuEntryOf(inject(AuthService), 'hd', url[0].path);
const title = (route: ActivatedRouteSnapshot) => entryOf(route)?.title ?? 'Help Desk';
const isEntry = (route: ActivatedRouteSnapshot) =>
  !!entryOf(route) || inject(Router).parseUrl('/mainmenu');

function aboutTarget(path: string, loadComponent: Route['loadComponent']): Route {
  return { path, title, canActivate: [isEntry, targetUser.guard], loadComponent };
}

function inSession(path: string, loadComponent: Route['loadComponent']): Route {
  return { path, title, canActivate: [isEntry, provenTarget], loadComponent };
}

export default [
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
  {
    path: ':sub-module/user-selector',
    title,
    canActivate: [isEntry],
    loadComponent: () => import('./pages').then((m) => m.UserSelectorPage),
  },
  aboutTarget(':sub-module/alternative-auth', () =>
    import('./pages').then((m) => m.AlternativeAuthPage),
  ),
  aboutTarget('enroll-invite', () => import('./pages').then((m) => m.SendInvitationPage)),
  aboutTarget('account-info', () => import('./pages').then((m) => m.AccountInfoPage)),
  aboutTarget('audit-logs', () => import('./pages').then((m) => m.AuditLogDataPage)),
  aboutTarget('mapped-ids', () => import('./pages').then((m) => m.ViewMappedIdsPage)),
  inSession('reset', () => import('./pages').then((m) => m.QuickPasswordResetPage)),
  {
    ...inSession('change', () => import('./pages').then((m) => m.ChangePasswordPage)),
    providers: [{ provide: PASSWORD_CHANGE, useClass: AssistedPasswordChange }],
  },
  inSession('unenroll', () => import('./pages').then((m) => m.UnenrollUserPage)),
  { path: 'batch-password-reset', loadChildren: () => import('./batch/batch.routes') },
] satisfies Routes;

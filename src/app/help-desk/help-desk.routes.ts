import { inject } from '@angular/core';
import { Router, type ActivatedRouteSnapshot, type Routes } from '@angular/router';
import { lazyPages } from '../core/events/preload';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { PASSWORD_CHANGE } from '../shared/passwords/password-change';
import { AssistedPasswordChange } from './assisted-password-change';
import { verifiedTarget, targetUser } from '../shared/help-desk/target.service';

const page = lazyPages(() => import('./pages'));

const entryOf = ({ url }: ActivatedRouteSnapshot) =>
  menuEntryOf(inject(AuthService), 'hd', url[0].path);
const title = (route: ActivatedRouteSnapshot) => entryOf(route)?.title ?? 'Help Desk';
const isEntry = (route: ActivatedRouteSnapshot) =>
  !!entryOf(route) || inject(Router).parseUrl('/mainmenu');

const aboutTarget = { title, canActivate: [isEntry, targetUser.guard] };
const inSession = { title, canActivate: [isEntry, verifiedTarget] };

export default [
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
  {
    path: ':sub-module/user-selector',
    title,
    canActivate: [isEntry],
    ...page((m) => m.UserSelectorPage),
  },
  { path: ':sub-module/alternative-auth', ...aboutTarget, ...page((m) => m.AlternativeAuthPage) },
  { path: 'enroll-invite', ...aboutTarget, ...page((m) => m.SendInvitationPage) },
  { path: 'account-info', ...aboutTarget, ...page((m) => m.AccountInfoPage) },
  { path: 'audit-logs', ...aboutTarget, ...page((m) => m.AuditLogDataPage) },
  { path: 'mapped-ids', ...aboutTarget, ...page((m) => m.ViewMappedIdsPage) },
  { path: 'reset', ...inSession, ...page((m) => m.QuickPasswordResetPage) },
  {
    path: 'change',
    ...inSession,
    providers: [{ provide: PASSWORD_CHANGE, useClass: AssistedPasswordChange }],
    ...page((m) => m.ChangePasswordPage),
  },
  { path: 'unenroll', ...inSession, ...page((m) => m.UnenrollUserPage) },
  { path: 'batch-password-reset', loadChildren: () => import('./batch/batch.routes') },
] satisfies Routes;

import { inject } from '@angular/core';
import { Router, type ResolveFn, type Routes } from '@angular/router';
import { AnonymousSession } from '../core/session/anonymous-session';
import { AuthService } from '../core/session/auth.service';
import { menuEntryOf } from '../core/session/menu-entry-of';
import { PASSWORD_CHANGE } from '../shared/passwords/password-change';
import { OwnPasswordChange } from './own-password-change';

/**
 * Returns the title of the menu entry in the URL, because several menu entries share the same
 * pages.
 */
const entryTitle: ResolveFn<string> = ({ paramMap }) =>
  menuEntryOf(inject(AuthService), 'pm', paramMap.get('sub-module') ?? '')?.title ??
  'Password Management';

/**
 * Admits users who are signed in, and users who can't sign in but have solved the captcha.
 * Redirects everybody else to the sign-in page.
 */
const isUserIdentified = () =>
  inject(AuthService).loggedIn() ||
  !!inject(AnonymousSession).user ||
  inject(Router).parseUrl('/login');

export default [
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
  {
    path: '',
    canActivateChild: [isUserIdentified],
    children: [
      {
        path: ':sub-module/connectors',
        title: entryTitle,
        loadComponent: () => import('./domain-selector.page').then((m) => m.DomainSelectorPage),
      },
      {
        path: 'forgot',
        title: 'Forgot Password',
        loadComponent: () => import('./reset-password.page').then((m) => m.ResetPasswordPage),
      },
      {
        path: 'change',
        title: 'Change Password',
        providers: [{ provide: PASSWORD_CHANGE, useClass: OwnPasswordChange }],
        loadComponent: () =>
          import('../shared/passwords/change-password.page').then((m) => m.ChangePasswordPage),
      },
      {
        path: 'enrollment',
        title: 'Enrollment',
        loadComponent: () => import('./enrollment/enrollment.page').then((m) => m.EnrollmentPage),
      },
      {
        path: ':sub-module/connectors-result',
        title: entryTitle,
        loadComponent: () => import('./connectors-result.page').then((m) => m.ConnectorsResultPage),
      },
    ],
  },
] satisfies Routes;

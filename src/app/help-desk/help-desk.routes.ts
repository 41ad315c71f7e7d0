import type { Routes } from '@angular/router';
import notAvailable from '../shared/not-available.routes';
import { PASSWORD_CHANGE } from '../shared/passwords/password-change';
import { AssistedPasswordChange } from './assisted-password-change';

export default [
  {
    path: 'change',
    title: 'Assisted Change Password',
    providers: [{ provide: PASSWORD_CHANGE, useClass: AssistedPasswordChange }],
    loadComponent: () =>
      import('../shared/passwords/change-password.page').then((m) => m.ChangePasswordPage),
  },
  ...notAvailable,
] satisfies Routes;

import type { Routes } from '@angular/router';

export default [
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
  {
    path: '',
    children: [
      {
        path: ':sub-module/connectors',
        loadComponent: () => import('./domain-selector.page').then((m) => m.DomainSelectorPage),
      },
      {
        path: 'forgot',
        loadComponent: () => import('./reset-password.page').then((m) => m.ResetPasswordPage),
      },
      {
        path: 'change',
        loadComponent: () => import('./change-password.page').then((m) => m.ChangePasswordPage),
      },
      {
        path: 'enrollment',
        loadComponent: () => import('./enrollment/enrollment.page').then((m) => m.EnrollmentPage),
      },
      {
        path: ':sub-module/connectors-result',
        loadComponent: () => import('./connectors-result.page').then((m) => m.ConnectorsResultPage),
      },
    ],
  },
] satisfies Routes;

import type { Routes } from '@angular/router';

const edit = {
  title: 'SSO Portal Edit Page',
  loadComponent: () => import('./pages').then((m) => m.SsoAppEditPage),
};

export default [
  {
    path: 'dashboard',
    title: 'My Apps',
    loadComponent: () => import('./pages').then((m) => m.SsoAppListPage),
  },
  { path: 'edit', ...edit },
  { path: 'edit/:id', ...edit },
  {
    path: 'add',
    title: 'Add Application Page',
    loadComponent: () => import('./pages').then((m) => m.SsoAppAddPage),
  },
  { path: '', pathMatch: 'full', redirectTo: '/sso/dashboard' },
] satisfies Routes;

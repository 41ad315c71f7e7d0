import type { Routes } from '@angular/router';

export default [
  {
    path: 'v1/list',
    title: 'Reports (Legacy)',
    loadComponent: () => import('./pages').then((m) => m.LegacyReportsListPage),
  },
  {
    path: 'v2/list',
    title: 'Run Reports',
    loadComponent: () => import('./pages').then((m) => m.ReportListPage),
  },
  { path: '', pathMatch: 'full', redirectTo: '/sso/dashboard' },
] satisfies Routes;

import type { Routes } from '@angular/router';
import { pagesOf } from '../core/events/preload';

const page = pagesOf(() => import('./pages'));

export default [
  { path: 'v1/list', title: 'Reports (Legacy)', ...page((m) => m.LegacyReportsListPage) },
  { path: 'v2/list', title: 'Run Reports', ...page((m) => m.ReportListPage) },
  { path: '', pathMatch: 'full', redirectTo: '/sso/dashboard' },
] satisfies Routes;

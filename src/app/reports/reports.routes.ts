import type { Routes } from '@angular/router';
import { lazyPages } from '../core/events/preload';

const page = lazyPages(() => import('./pages'));

export default [
  { path: 'v1/list', title: 'Reports (Legacy)', ...page((m) => m.LegacyReportsListPage) },
  { path: 'v2/list', title: 'Run Reports', ...page((m) => m.ReportListPage) },
  { path: '', pathMatch: 'full', redirectTo: '/sso/dashboard' },
] satisfies Routes;

import type { Routes } from '@angular/router';
import { lazyPages } from '../core/events/preload';

const page = lazyPages(() => import('./pages'));

/** The work queue lies under the approver's address too. */
export default [
  { path: '', title: 'Work Queue', ...page((m) => m.GrantorListPage) },
] satisfies Routes;

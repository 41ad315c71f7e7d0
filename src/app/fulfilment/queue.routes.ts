import type { Routes } from '@angular/router';
import { pagesOf } from '../core/events/preload';

const page = pagesOf(() => import('./pages'));

/** The work queue lies under the approver's address too. */
export default [
  { path: '', title: 'Work Queue', ...page((m) => m.GrantorListPage) },
] satisfies Routes;

import type { Routes } from '@angular/router';
import { lazyPages } from '../core/events/preload';

const page = lazyPages(() => import('./pages'));

/** These routes are available under both `/grantor` and `/approver`. */
export default [
  { path: '', title: 'Work Queue', ...page((m) => m.GrantorListPage) },
] satisfies Routes;

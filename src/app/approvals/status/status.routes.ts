/*
 * Maps the empty path to the request list and `:id` to a single request, whose page opens only if
 * its guard agrees. Both pages share one lazy import.
 */
import type { Routes } from '@angular/router';
import { lazyPages } from '../../core/events/preload';
import { requestStatusDetail } from './request-status-detail';

const page = lazyPages(() => import('../pages'));

/** These routes are available under both `/approver` and `/grantor`. */
export default [
  { path: '', title: 'Request History', ...page((m) => m.RequestStatusListPage) },
  {
    path: ':id',
    title: 'Request Status',
    canActivate: [requestStatusDetail.guard],
    ...page((m) => m.RequestStatusDetailPage),
  },
] satisfies Routes;

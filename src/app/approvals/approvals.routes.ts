/*
 * Maps the approver's paths to pages that are loaded on demand from one module, `./pages`. Guards
 * decide whether the edit and detail pages open, and the empty path leads to the main menu.
 */
import type { Routes } from '@angular/router';
import { lazyPages } from '../core/events/preload';
import { queryGuard } from '../core/storage/stored-record';
import { approverDetail } from './request-detail';
import statusRoutes from './status/status.routes';

const page = lazyPages(() => import('./pages'));

/**
 * The router takes the first route that matches, so the order matters.
 */
export default [
  { path: 'requests', title: 'Pending Requests', ...page((m) => m.ApproverListPage) },
  // Must come before `requests/:id`, which also matches this path.
  {
    path: 'requests/edit',
    title: 'Decide on Requests',
    canActivate: [queryGuard('/approver/requests', 'viewType', 'selectedView')],
    ...page((m) => m.ApproverEditPage),
  },
  {
    path: 'requests/:id',
    title: 'Request',
    canActivate: [approverDetail.guard],
    ...page((m) => m.ApproverDetailPage),
  },
  { path: 'request-status', children: statusRoutes },
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
] satisfies Routes;

import { inject } from '@angular/core';
import { Router, type ActivatedRouteSnapshot, type Routes } from '@angular/router';
import { pagesOf } from '../core/events/preload';
import { approverDetail } from './approver-detail';
import statusRoutes from './status/status.routes';

const page = pagesOf(() => import('./pages'));

export default [
  { path: 'requests', title: 'Pending Requests', ...page((m) => m.ApproverListPage) },
  // Before the requests, none of which has this id.
  {
    path: 'requests/edit',
    title: 'Decide Requests',
    canActivate: [
      ({ queryParamMap: query }: ActivatedRouteSnapshot) =>
        !!(query.get('viewType') && query.get('selectedView')) ||
        inject(Router).parseUrl('/approver/requests'),
    ],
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

/*
 * Maps the addresses of the work queue to its pages. The detail pages open only if
 * `workItemDetail.guard` allows it.
 */
import type { Routes } from '@angular/router';
import { lazyPages } from '../core/events/preload';
import queueRoutes from './queue.routes';
import { workItemDetail } from './work-item';

const page = lazyPages(() => import('./pages'));

/**
 * Angular paths have no optional parameters, so the detail page is registered twice, with and
 * without `:privilege`.
 */
export default [
  { path: 'list', children: queueRoutes },
  { path: 'requesttypes', children: queueRoutes },
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
  ...['detail/:id', 'detail/:id/:privilege'].map((path) => ({
    path,
    title: 'Work Item',
    canActivate: [workItemDetail.guard],
    ...page((m) => m.GrantorDetailPage),
  })),
  { path: 'users', title: 'User', ...page((m) => m.UserDetailPage) },
  { path: 'user-contact-info', title: 'Contact Info', ...page((m) => m.UserContactInfoPage) },
] satisfies Routes;

import type { Routes } from '@angular/router';
import { lazyPages } from '../../core/events/preload';
import { requestStatusDetail } from './request-status-detail';

const page = lazyPages(() => import('../pages'));

/** They lie under the approver's address and under that of manual fulfilment. */
export default [
  { path: '', title: 'Request History', ...page((m) => m.RequestStatusListPage) },
  {
    path: ':id',
    title: 'Request Status',
    canActivate: [requestStatusDetail.guard],
    ...page((m) => m.RequestStatusDetailPage),
  },
] satisfies Routes;

import type { Routes } from '@angular/router';
import { requestStatusDetail } from './request-status-detail';

/** They lie under the approver's address and under that of manual fulfilment. */
export default [
  {
    path: '',
    title: 'Request History',
    loadComponent: () => import('../pages').then((m) => m.RequestStatusListPage),
  },
  {
    path: ':id',
    title: 'Request Status',
    canActivate: [requestStatusDetail.guard],
    loadComponent: () => import('../pages').then((m) => m.RequestStatusDetailPage),
  },
] satisfies Routes;

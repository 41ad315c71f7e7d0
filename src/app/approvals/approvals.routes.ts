import type { Routes } from '@angular/router';
import { approverDetail } from './approver-detail';

const notAvailable = {
  title: 'Not available',
  loadComponent: () => import('../shared/not-available.page').then((m) => m.NotAvailablePage),
};

export default [
  {
    path: 'requests',
    title: 'Pending Requests',
    loadComponent: () => import('./approver-list.page').then((m) => m.ApproverListPage),
  },
  // Before the requests, none of which has this id.
  { path: 'requests/edit', ...notAvailable },
  {
    path: 'requests/:id',
    title: 'Request',
    canActivate: [approverDetail.guard],
    loadComponent: () => import('./detail/approver-detail.page').then((m) => m.ApproverDetailPage),
  },
  { path: 'requesttypes', ...notAvailable },
  { path: 'request-status', ...notAvailable },
  { path: 'request-status/:id', ...notAvailable },
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
] satisfies Routes;

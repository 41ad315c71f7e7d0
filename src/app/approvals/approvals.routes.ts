import type { Routes } from '@angular/router';
import { approverDetail } from './approver-detail';

const notAvailable = () => import('../shared/not-available.page').then((m) => m.NotAvailablePage);

export default [
  {
    path: 'requests',
    title: 'Pending Requests',
    loadComponent: () => import('./approver-list.page').then((m) => m.ApproverListPage),
  },
  // Before the requests, none of which has this id.
  { path: 'requests/edit', loadComponent: notAvailable },
  { path: 'requests/:id', canActivate: [approverDetail.guard], loadComponent: notAvailable },
  { path: 'requesttypes', loadComponent: notAvailable },
  { path: 'request-status', loadComponent: notAvailable },
  { path: 'request-status/:id', loadComponent: notAvailable },
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
] satisfies Routes;

import type { Routes } from '@angular/router';
import { lazyPages } from '../core/events/preload';
import { governanceServerGuard } from '../core/session/governance-server.guard';
import { queryGuard } from '../core/storage/stored-record';
import { oldAssignmentDetail } from './legacy/old-assignment';

const page = lazyPages(() => import('./pages'));

export default [
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
  { path: 'v2/assignments', title: 'Review Campaigns (Legacy)', ...page((m) => m.AgListPage) },
  // Before the assignments, none of which has this id.
  {
    path: 'v2/assignments/edit',
    title: 'Decide Assignments',
    canActivate: [queryGuard('/grantor/list', 'viewType', 'selectedView')],
    ...page((m) => m.AgEditPage),
  },
  {
    path: 'v2/assignments/:id',
    title: 'Assignment',
    canActivate: [oldAssignmentDetail.guard],
    ...page((m) => m.AgDetailPage),
  },
  { path: 'v3', pathMatch: 'full', redirectTo: 'v3/assignments' },
  // Of which assignment, only the page of one can say.
  { path: 'v3/attestation-history', redirectTo: 'v3/assignments' },
  {
    path: 'v3/assignments',
    title: 'Review Campaigns',
    canActivate: [governanceServerGuard()],
    ...page((m) => m.AssignmentListPage),
  },
  // Before the assignments, none of which has this id.
  {
    path: 'v3/assignments/edit',
    title: 'Decide Assignments',
    canActivate: [governanceServerGuard()],
    loadComponent: () =>
      import('./assignment-multi-decision-list.page').then(
        (m) => m.AssignmentMultiDecisionListPage,
      ),
  },
  {
    path: 'v3/assignments/:id',
    title: 'Assignment',
    canActivate: [governanceServerGuard()],
    ...page((m) => m.AssignmentDetailPage),
  },
] satisfies Routes;

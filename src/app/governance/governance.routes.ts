import type { Routes } from '@angular/router';
import { lazyPages } from '../core/events/preload';
import { governanceServerGuard } from '../core/session/governance-server.guard';
import { queryGuard } from '../core/storage/stored-record';
import { legacyAssignmentDetail } from './legacy/legacy-assignment';

const page = lazyPages(() => import('./pages'));

export default [
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
  { path: 'v2/assignments', title: 'Review Campaigns (Legacy)', ...page((m) => m.AgListPage) },
  // Must come before the `:id` route, which would also match "edit".
  {
    path: 'v2/assignments/edit',
    title: 'Decide on Assignments',
    canActivate: [queryGuard('/grantor/list', 'viewType', 'selectedView')],
    ...page((m) => m.AgEditPage),
  },
  {
    path: 'v2/assignments/:id',
    title: 'Assignment',
    canActivate: [legacyAssignmentDetail.guard],
    ...page((m) => m.AgDetailPage),
  },
  { path: 'v3', pathMatch: 'full', redirectTo: 'v3/assignments' },
  // Without an assignment ID, there is no history to show, so open the list of assignments.
  { path: 'v3/attestation-history', redirectTo: 'v3/assignments' },
  {
    path: 'v3/assignments',
    title: 'Review Campaigns',
    canActivate: [governanceServerGuard()],
    ...page((m) => m.AssignmentListPage),
  },
  // Must come before the `:id` route, which would also match "edit".
  {
    path: 'v3/assignments/edit',
    title: 'Decide on Assignments',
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

import type { Routes } from '@angular/router';
import notAvailable from '../shared/not-available.routes';

export default [
  { path: 'v3', pathMatch: 'full', redirectTo: 'v3/assignments' },
  {
    path: 'v3/assignments',
    title: 'Review Campaigns',
    loadComponent: () => import('./assignment-list.page').then((m) => m.AssignmentListPage),
  },
  // Before the assignments, none of which has this id.
  {
    path: 'v3/assignments/edit',
    title: 'Decide Assignments',
    loadComponent: () =>
      import('./assignment-multi-decision-list.page').then(
        (m) => m.AssignmentMultiDecisionListPage,
      ),
  },
  {
    path: 'v3/assignments/:id',
    title: 'Assignment',
    loadComponent: () => import('./assignment-detail.page').then((m) => m.AssignmentDetailPage),
  },
  ...notAvailable,
] satisfies Routes;

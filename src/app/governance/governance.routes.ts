import type { Routes } from '@angular/router';
import notAvailable from '../shared/not-available.routes';

export default [
  { path: 'v3', pathMatch: 'full', redirectTo: 'v3/assignments' },
  {
    path: 'v3/assignments',
    title: 'Review Campaigns',
    loadComponent: () => import('./assignment-list.page').then((m) => m.AssignmentListPage),
  },
  {
    path: 'v3/assignments/:id',
    title: 'Assignment',
    loadComponent: () => import('./assignment-detail.page').then((m) => m.AssignmentDetailPage),
  },
  ...notAvailable,
] satisfies Routes;

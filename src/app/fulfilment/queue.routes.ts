import type { Routes } from '@angular/router';

/** The work queue lies under the approver's address too. */
export default [
  {
    path: '',
    title: 'Work Queue',
    loadComponent: () => import('./pages').then((m) => m.GrantorListPage),
  },
] satisfies Routes;

import type { Routes } from '@angular/router';

/** Addresses of a module that isn't built yet. */
export default [
  {
    path: '**',
    title: 'Not available',
    loadComponent: () => import('./not-available.page').then((m) => m.NotAvailablePage),
  },
] satisfies Routes;

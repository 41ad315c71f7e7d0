import type { Routes } from '@angular/router';

/** Addresses of a module that isn't built yet. */
export default [
  {
    path: '**',
    title: 'Not available',
    // These belong to no module's table.
    canMatch: [(_, segments) => !segments.some(({ path }) => path.startsWith('mfa-'))],
    loadComponent: () => import('./not-available.page').then((m) => m.NotAvailablePage),
  },
] satisfies Routes;

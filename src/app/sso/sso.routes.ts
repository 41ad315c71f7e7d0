/*
 * Maps the paths of the single sign-on area to pages that are imported on demand.
 */
import type { Routes } from '@angular/router';
import { lazyPages } from '../core/events/preload';

const page = lazyPages(() => import('./pages'));

/**
 * Shared by both edit paths, so the page must work with and without an `id`.
 */
const edit = { title: 'SSO Portal Edit Page', ...page((m) => m.SsoAppEditPage) };

export default [
  { path: 'dashboard', title: 'My Apps', ...page((m) => m.SsoAppListPage) },
  { path: 'edit', ...edit },
  { path: 'edit/:id', ...edit },
  { path: 'add', title: 'Add Application Page', ...page((m) => m.SsoAppAddPage) },
  { path: '', pathMatch: 'full', redirectTo: '/sso/dashboard' },
] satisfies Routes;

/*
 * Defines the routes of the campaign pages. The parent route has no path of its own and exists to
 * apply one guard to all pages, which are loaded on demand through `page`.
 */
import type { Routes } from '@angular/router';
import { lazyPages } from '../core/events/preload';
import { governanceServerGuard } from '../core/session/governance-server.guard';
import { CAMPAIGNS_NOT_AVAILABLE } from './campaign';

/**
 * All pages come from the same dynamic import. Each call selects one component from it and returns
 * route properties, which are spread into the route.
 */
const page = lazyPages(() => import('./pages'));

/**
 * The redirect needs `pathMatch: 'full'`, because an empty path is otherwise a prefix of every
 * URL. Creating and opening an import mapping need two paths, because a route parameter such as
 * `:id` can't be optional.
 */
export default [
  {
    path: '',
    canActivateChild: [governanceServerGuard(CAMPAIGNS_NOT_AVAILABLE)],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'dashboard' },
      { path: 'dashboard', title: 'Manage Campaigns', ...page((m) => m.CampaignDashboardPage) },
      { path: 'list', title: 'Campaigns', ...page((m) => m.CampaignListPage) },
      {
        path: 'assignment-import',
        title: 'Campaign Import Mappings',
        ...page((m) => m.AssignmentImportListPage),
      },
      ...['assignment-import/create', 'assignment-import/create/:id'].map((path) => ({
        path,
        title: 'Campaign Import Mapping',
        ...page((m) => m.CreateAssignmentImportPage),
      })),
      { path: 'create', title: 'Create Campaign', ...page((m) => m.CreateCampaignPage) },
      { path: 'detail/:id', title: 'Campaign Detail', ...page((m) => m.CampaignDetailPage) },
      {
        path: 'detail/:id/dashboard',
        title: 'Campaign Dashboard',
        ...page((m) => m.CampaignDetailDashboardPage),
      },
    ],
  },
] satisfies Routes;

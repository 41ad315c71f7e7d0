import type { Routes } from '@angular/router';
import { governanceServerGuard } from '../core/session/governance-server.guard';
import { CAMPAIGNS_NOT_AVAILABLE } from './campaign';

export default [
  {
    path: '',
    canActivateChild: [governanceServerGuard(CAMPAIGNS_NOT_AVAILABLE)],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'dashboard' },
      {
        path: 'dashboard',
        title: 'Manage Campaigns',
        loadComponent: () =>
          import('./campaign-dashboard.page').then((m) => m.CampaignDashboardPage),
      },
      {
        path: 'list',
        title: 'Campaigns',
        loadComponent: () => import('./campaign-list.page').then((m) => m.CampaignListPage),
      },
      {
        path: 'assignment-import',
        title: 'Campaign Import Mappings',
        loadComponent: () =>
          import('./import/assignment-import-list.page').then((m) => m.AssignmentImportListPage),
      },
      ...['assignment-import/create', 'assignment-import/create/:id'].map((path) => ({
        path,
        title: 'Campaign Import Mapping',
        loadComponent: () =>
          import('./import/create-assignment-import.page').then(
            (m) => m.CreateAssignmentImportPage,
          ),
      })),
      {
        path: 'create',
        title: 'Create Campaign',
        loadComponent: () =>
          import('./wizard/create-campaign.page').then((m) => m.CreateCampaignPage),
      },
      {
        path: 'detail/:id',
        title: 'Campaign Detail',
        loadComponent: () => import('./campaign-detail.page').then((m) => m.CampaignDetailPage),
      },
      {
        path: 'detail/:id/dashboard',
        title: 'Campaign Dashboard',
        loadComponent: () =>
          import('./campaign-detail-dashboard.page').then((m) => m.CampaignDetailDashboardPage),
      },
    ],
  },
] satisfies Routes;

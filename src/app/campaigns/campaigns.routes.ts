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
        loadComponent: () => import('./pages').then((m) => m.CampaignDashboardPage),
      },
      {
        path: 'list',
        title: 'Campaigns',
        loadComponent: () => import('./pages').then((m) => m.CampaignListPage),
      },
      {
        path: 'assignment-import',
        title: 'Campaign Import Mappings',
        loadComponent: () => import('./pages').then((m) => m.AssignmentImportListPage),
      },
      ...['assignment-import/create', 'assignment-import/create/:id'].map((path) => ({
        path,
        title: 'Campaign Import Mapping',
        loadComponent: () => import('./pages').then((m) => m.CreateAssignmentImportPage),
      })),
      {
        path: 'create',
        title: 'Create Campaign',
        loadComponent: () => import('./pages').then((m) => m.CreateCampaignPage),
      },
      {
        path: 'detail/:id',
        title: 'Campaign Detail',
        loadComponent: () => import('./pages').then((m) => m.CampaignDetailPage),
      },
      {
        path: 'detail/:id/dashboard',
        title: 'Campaign Dashboard',
        loadComponent: () => import('./pages').then((m) => m.CampaignDetailDashboardPage),
      },
    ],
  },
] satisfies Routes;

import type { Routes } from '@angular/router';

const routes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    title: 'Profile',
    loadComponent: () => import('../pages').then((m) => m.ProfilePage),
  },
  {
    path: 'view-profile-data',
    title: 'Profile data',
    loadComponent: () => import('../pages').then((m) => m.ViewProfileDataPage),
  },
  {
    path: 'security-questions',
    title: 'Security questions',
    loadComponent: () => import('../pages').then((m) => m.SecurityQuestionsPage),
  },
  {
    path: 'security-recommendations',
    title: 'Security recommendations',
    loadComponent: () => import('../pages').then((m) => m.SecurityRecommendationsPage),
  },
  {
    path: 'trusted-devices',
    title: 'Trusted devices',
    loadComponent: () => import('../pages').then((m) => m.TrusteddevicesPage),
  },
  {
    path: 'recent-activity',
    title: 'Recent activity',
    loadComponent: () => import('../pages').then((m) => m.RecentActivityPage),
  },
  {
    path: 'edit-cache',
    title: 'Cache',
    loadComponent: () => import('../pages').then((m) => m.EditCachePage),
  },
];
export default routes;

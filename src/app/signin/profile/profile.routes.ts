import type { Routes } from '@angular/router';

const routes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    title: 'Profile',
    loadComponent: () => import('./profile.page').then((m) => m.ProfilePage),
  },
  {
    path: 'view-profile-data',
    title: 'Profile data',
    loadComponent: () => import('./view-profile-data.page').then((m) => m.ViewProfileDataPage),
  },
  {
    path: 'security-questions',
    title: 'Security questions',
    loadComponent: () => import('./security-questions.page').then((m) => m.SecurityQuestionsPage),
  },
  {
    path: 'security-recommendations',
    title: 'Security recommendations',
    loadComponent: () =>
      import('./security-recommendations.page').then((m) => m.SecurityRecommendationsPage),
  },
  {
    path: 'trusted-devices',
    title: 'Trusted devices',
    loadComponent: () => import('./trusted-devices.page').then((m) => m.TrusteddevicesPage),
  },
  {
    path: 'recent-activity',
    title: 'Recent activity',
    loadComponent: () => import('./recent-activity.page').then((m) => m.RecentActivityPage),
  },
  {
    path: 'edit-cache',
    title: 'Cache',
    loadComponent: () => import('./edit-cache.page').then((m) => m.EditCachePage),
  },
];
export default routes;

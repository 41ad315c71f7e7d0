import type { Routes } from '@angular/router';
import { lazyPages } from '../../core/events/preload';

const page = lazyPages(() => import('../pages'));

export default [
  { path: '', pathMatch: 'full', title: 'Profile', ...page((m) => m.ProfilePage) },
  { path: 'view-profile-data', title: 'Profile data', ...page((m) => m.ViewProfileDataPage) },
  {
    path: 'security-questions',
    title: 'Security questions',
    ...page((m) => m.SecurityQuestionsPage),
  },
  {
    path: 'security-recommendations',
    title: 'Security recommendations',
    ...page((m) => m.SecurityRecommendationsPage),
  },
  { path: 'trusted-devices', title: 'Trusted devices', ...page((m) => m.TrusteddevicesPage) },
  { path: 'recent-activity', title: 'Recent activity', ...page((m) => m.RecentActivityPage) },
  { path: 'edit-cache', title: 'Cache', ...page((m) => m.EditCachePage) },
] satisfies Routes;

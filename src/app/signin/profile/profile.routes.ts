import type { Routes } from '@angular/router';

const notAvailable = () => import('../../shared/not-available.routes');

const routes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    loadComponent: () => import('./profile.page').then((m) => m.ProfilePage),
  },
  { path: 'view-profile-data', loadChildren: notAvailable },
  { path: 'security-questions', loadChildren: notAvailable },
  { path: 'security-recommendations', loadChildren: notAvailable },
  { path: 'trusted-devices', loadChildren: notAvailable },
  { path: 'recent-activity', loadChildren: notAvailable },
  { path: 'edit-cache', loadChildren: notAvailable },
];
export default routes;

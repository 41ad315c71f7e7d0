import type { Routes } from '@angular/router';
import queueRoutes from './queue.routes';
import { workItemDetail } from './work-item';

export default [
  { path: 'list', children: queueRoutes },
  { path: 'requesttypes', children: queueRoutes },
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
  ...['detail/:id', 'detail/:id/:privilege'].map((path) => ({
    path,
    title: 'Work Item',
    canActivate: [workItemDetail.guard],
    loadComponent: () => import('./pages').then((m) => m.GrantorDetailPage),
  })),
  {
    path: 'users',
    title: 'User',
    loadComponent: () => import('./pages').then((m) => m.UserDetailPage),
  },
  {
    path: 'user-contact-info',
    title: 'Contact Info',
    loadComponent: () => import('./pages').then((m) => m.UserContactInfoPage),
  },
] satisfies Routes;

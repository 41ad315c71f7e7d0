import type { Routes } from '@angular/router';
import notAvailable from '../shared/not-available.routes';

export default [
  {
    path: 'users',
    title: 'User',
    loadComponent: () =>
      import('../shared/people/views/user-detail.page').then((m) => m.UserDetailPage),
  },
  {
    path: 'user-contact-info',
    title: 'Contact Info',
    loadComponent: () =>
      import('../shared/people/views/user-contact-info.page').then((m) => m.UserContactInfoPage),
  },
  ...notAvailable,
] satisfies Routes;

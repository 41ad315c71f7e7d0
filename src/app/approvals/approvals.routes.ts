import { inject } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { StorageService } from '../core/storage/storage.service';
import { StorageKeys } from '../core/vocabulary/storage-keys';

const notAvailable = () => import('../shared/not-available.page').then((m) => m.NotAvailablePage);

/** A request opens from the list or a notification, which hand it over. Its bare address leads to the list. */
const isHandedOver = () =>
  !!inject(StorageService).localGet(StorageKeys.APPROVER_DETAIL) ||
  inject(Router).parseUrl('/approver/requests');

export default [
  {
    path: 'requests',
    title: 'Pending Requests',
    loadComponent: () => import('./approver-list.page').then((m) => m.ApproverListPage),
  },
  // Before the requests, none of which has this id.
  { path: 'requests/edit', loadComponent: notAvailable },
  { path: 'requests/:id', canActivate: [isHandedOver], loadComponent: notAvailable },
  { path: 'requesttypes', loadComponent: notAvailable },
  { path: 'request-status', loadComponent: notAvailable },
  { path: 'request-status/:id', loadComponent: notAvailable },
  { path: '', pathMatch: 'full', redirectTo: '/mainmenu' },
] satisfies Routes;

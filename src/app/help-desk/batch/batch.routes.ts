import { inject } from '@angular/core';
import { Router, type ActivatedRouteSnapshot, type Routes } from '@angular/router';
import { JOB_LIST } from './batch-job';

const namesJob = ({ paramMap }: ActivatedRouteSnapshot) =>
  /^\d+$/.test(paramMap.get('id') ?? '') || inject(Router).parseUrl(JOB_LIST);

export default [
  {
    path: '',
    title: 'Batch Password Reset',
    loadComponent: () => import('../pages').then((m) => m.BatchListPage),
  },
  {
    path: 'create',
    title: 'Create batch password reset job',
    loadComponent: () => import('../pages').then((m) => m.CreateBatchPage),
  },
  {
    path: ':id',
    title: 'Batch password reset job',
    canActivate: [namesJob],
    loadComponent: () => import('../pages').then((m) => m.BatchDetailPage),
  },
] satisfies Routes;

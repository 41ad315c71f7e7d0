/*
 * Maps the batch reset paths to lazily loaded pages and admits only numeric job ids.
 */
import { inject } from '@angular/core';
import { Router, type ActivatedRouteSnapshot, type Routes } from '@angular/router';
import { lazyPages } from '../../core/events/preload';
import { JOB_LIST } from './batch-job';

const page = lazyPages(() => import('../pages'));

/**
 * "42" passes, while "4a" redirects to the job list.
 */
const namesJob = ({ paramMap }: ActivatedRouteSnapshot) =>
  /^\d+$/.test(paramMap.get('id') ?? '') || inject(Router).parseUrl(JOB_LIST);

/**
 * `create` must stay before `:id`, which would match it too.
 */
export default [
  { path: '', title: 'Batch Password Reset', ...page((m) => m.BatchListPage) },
  { path: 'create', title: 'Create batch password reset job', ...page((m) => m.CreateBatchPage) },
  {
    path: ':id',
    title: 'Batch password reset job',
    canActivate: [namesJob],
    ...page((m) => m.BatchDetailPage),
  },
] satisfies Routes;

import { NotificationMetadata, type JobType } from '../../core/constants/job-types';

export const ALL_CATEGORIES = 'all';

export interface Category {
  type: JobType | typeof ALL_CATEGORIES;
  name: string;
  count: number;
}

/**
 * Returns "All" and the categories of the notifications, starting with the category of the newest
 * one. Notifications whose job type has no name are counted only under "All".
 */
export function notificationCategories(notices: readonly { jobType: JobType }[]) {
  const categories = new Map<Category['type'], Category>([
    [ALL_CATEGORIES, { type: ALL_CATEGORIES, name: 'All', count: notices.length }],
  ]);
  for (const { jobType } of notices) {
    const name = NotificationMetadata.notificationType.get(jobType)?.name;
    const count = (categories.get(jobType)?.count ?? 0) + 1;
    if (name) categories.set(jobType, { type: jobType, name, count });
  }
  return [...categories.values()];
}

import { NotificationMetadata, type JobType } from '../../core/constants/job-types';

export const ALL_CATEGORIES = 'all';

export interface Category {
  type: JobType | typeof ALL_CATEGORIES;
  name: string;
  count: number;
}

/**
 * Returns "All" and the categories of the notifications, starting with the category of the newest
 * one. Includes the active category even if it's empty. Notifications whose job type has no name
 * are counted only under "All".
 */
export function notificationCategories(
  notices: readonly { jobType: JobType }[],
  active: Category['type'],
): Category[] {
  const categories = [...new Set([...notices.map(({ jobType }) => jobType), active])].map(
    (type) => ({
      type,
      name: NotificationMetadata.notificationType.get(type as JobType)?.name ?? '',
      count: notices.filter(({ jobType }) => jobType === type).length,
    }),
  );
  return [
    { type: ALL_CATEGORIES, name: 'All', count: notices.length },
    ...categories.filter(({ name }) => name),
  ];
}

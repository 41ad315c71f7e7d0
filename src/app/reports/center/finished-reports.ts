import type { ReportCategory } from '../../core/api/reports/report.service';
import type { NotificationDocument } from '../../core/cloud-store/notification.service';

export interface FinishedReports {
  category: ReportCategory;
  /**
   * Notifications about the category's finished reports. There is at least one, and the newest
   * comes first.
   */
  downloadedReports: NotificationDocument[];
}

const timeOf = ({ date }: NotificationDocument) => date?.getTime() ?? 0;

/**
 * Returns the categories with finished reports. The category with the newest report comes first.
 */
export function finishedByCategory(categories: ReportCategory[], notices: NotificationDocument[]) {
  const newestFirst = notices.toSorted((one, other) => timeOf(other) - timeOf(one));
  return categories
    .map((category): FinishedReports => ({
      category,
      downloadedReports: newestFirst.filter(({ categoryId }) => Number(categoryId) === category.id),
    }))
    .filter(({ downloadedReports }) => downloadedReports.length)
    .sort((one, other) => timeOf(other.downloadedReports[0]) - timeOf(one.downloadedReports[0]));
}

/**
 * Moves the categories with finished reports, so that they are in the same order as in `finished`.
 * All other categories keep their positions.
 */
export function sortLikeFinished(finished: FinishedReports[], categories: ReportCategory[]) {
  const categoriesWithReports = finished.map(({ category }) => category);
  let next = 0;
  return categories.map((category) =>
    categoriesWithReports.includes(category) ? categoriesWithReports[next++] : category,
  );
}

import type { ReportCategory } from '../../core/api/reports/report.service';
import type { NotificationDocument } from '../../core/cloud-store/notification.service';

export interface FinishedReports {
  category: ReportCategory;
  /** Newest first, and at least one. */
  downloadedReports: NotificationDocument[];
}

const timeOf = ({ date }: NotificationDocument) => date?.getTime() ?? 0;

/** The categories that have finished reports, the one with the newest report first. */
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

/** All categories, with those that have finished reports in that order. The others keep their places. */
export function sortLikeFinished(finished: FinishedReports[], categories: ReportCategory[]) {
  const categoriesWithReports = finished.map(({ category }) => category);
  let next = 0;
  return categories.map((category) =>
    categoriesWithReports.includes(category) ? categoriesWithReports[next++] : category,
  );
}

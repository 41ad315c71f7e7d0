/*
 * Checks with one set of notices how reports are grouped by category and how the category list is
 * then reordered.
 */
import { expect, it } from 'vitest';
import type { NotificationDocument } from '../../core/cloud-store/notification.service';
import { finishedByCategory, sortLikeFinished } from './finished-reports';

it('sorts reports by date, and keeps the positions of categories without reports', () => {
  const categories = [1, 2, 3].map((id) => ({ id, name: '' }));
  // The string '3' must still match category 3, and the notice for category 7 must be dropped.
  const notices = [
    ['a', 1, 9],
    ['b', '3', 11],
    ['c', 1, 10],
    ['of no category', 7, 12],
  ].map(([id, categoryId, hour]) => ({ id, categoryId, date: new Date(2024, 0, 1, Number(hour)) }));
  const finished = finishedByCategory(categories, notices as NotificationDocument[]);
  expect(finished.map((each) => each.downloadedReports.map(({ id }) => id))).toEqual([
    ['b'],
    ['c', 'a'],
  ]);
  // Categories 3 and 1 trade places, while 2 has no reports and stays in the middle.
  expect(sortLikeFinished(finished, categories).map(({ id }) => id)).toEqual([3, 2, 1]);
});

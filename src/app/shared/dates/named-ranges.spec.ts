/*
 * Checks named ranges against a fixed "today", including spellings with and without a space, leap
 * years and periods that cross into the previous year.
 */
import { expect, it } from 'vitest';
import { toIsoString } from '../../core/formats/dates';
import { namedRange } from './named-ranges';

// "Last Quarter" in February has month 1, so its quarter starts at month 0. Counting from month -3
// gives October 1, and day 0 of month 0 gives December 31.
it.each([
  ['All', '2024-01-10', '1980-01-01', '2024-01-10'],
  ['All_All', '2024-01-10', '1980-01-01', '2024-01-10'],
  ['Today', '2024-01-10', '2024-01-10', '2024-01-10'],
  ['Yesterday', '2024-01-01', '2023-12-31', '2023-12-31'],
  ['This Week', '2024-01-08', '2024-01-08', '2024-01-14'],
  // 2024-01-14 is a Sunday.
  ['ThisWeek', '2024-01-14', '2024-01-08', '2024-01-14'],
  ['Last Week', '2024-01-14', '2024-01-01', '2024-01-07'],
  ['This Month', '2024-02-29', '2024-02-01', '2024-02-29'],
  ['LastMonth', '2024-03-31', '2024-02-01', '2024-02-29'],
  ['This Quarter', '2024-03-31', '2024-01-01', '2024-03-31'],
  ['ThisQuarter', '2024-05-15', '2024-04-01', '2024-06-30'],
  ['Last Quarter', '2024-02-15', '2023-10-01', '2023-12-31'],
  ['ThisYear', '2024-05-15', '2024-01-01', '2024-12-31'],
  ['Last Year', '2024-05-15', '2023-01-01', '2023-12-31'],
])('"%s" on %s is the period from %s to %s', (name, today, first, last) => {
  // Without an offset, the text is parsed as local time. The late hour shows that the time of day
  // doesn't shift the range.
  const { start, end } = namedRange(name, new Date(`${today}T23:30`))!;
  expect([start, end].map((day) => toIsoString(day).slice(0, 10))).toEqual([first, last]);
});

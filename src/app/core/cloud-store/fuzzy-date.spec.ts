/*
 * Checks the phrases of `fuzzyDate` at or near the limits between them, including a date in the
 * future.
 */
import { expect, it } from 'vitest';
import { fuzzyDate } from './fuzzy-date';

const DAY = 86_400;

it.each([
  [-60, 'Just now'],
  [29, 'Just now'],
  [30, '30 seconds ago'],
  [90, 'a minute ago'],
  [3599, '59 minutes ago'],
  [7199, '1 hour ago'],
  [DAY - 1, '23 hours ago'],
  [DAY, 'yesterday'],
  [2 * DAY, '2 days ago'],
  [13 * DAY, 'a week ago'],
  [29 * DAY, '4 weeks ago'],
  [45 * DAY, 'a month ago'],
  [359 * DAY, '11 months ago'],
  [400 * DAY, 'a year ago'],
  [720 * DAY, '2 years ago'],
])('describes a date %i seconds ago as "%s"', (seconds, text) => {
  // Rounding to whole seconds hides the few milliseconds between this clock reading and the one in
  // `fuzzyDate`.
  expect(fuzzyDate(new Date(Date.now() - seconds * 1000))).toBe(text);
});

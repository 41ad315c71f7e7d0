/*
 * Checks the age texts and both color scales against a fixed time, so that the results don't
 * depend on the clock. The two scales round differently, so each has its own limits.
 */
import { expect, it } from 'vitest';
import { ageColor, convertToDateAgo } from './request-age';
import { itemAge } from './item-display-values';

const [MINUTE, HOUR, DAY] = [60, 3600, 86_400];
const now = Date.parse('2026-03-01T12:00:00Z');
/**
 * A negative number gives a date in the future, whose age is shown like one in the past.
 */
const before = (seconds: number) => new Date(now - seconds * 1000).toISOString();

// Rounding moves the limits: 3570 seconds are 59.5 minutes, which round to 60 and give "an hour
// ago".
it.each([
  [45, 'a few seconds ago'],
  [46, 'a minute ago'],
  [61, '1 minutes ago'],
  [90, '2 minutes ago'],
  [3570, 'an hour ago'],
  [91 * MINUTE, '2 hours ago'],
  [23 * HOUR, '1 day ago'],
  [37 * HOUR, '2 days ago'],
  [31 * DAY, 'a month ago'],
  [45 * DAY, 'a month ago'],
  [46 * DAY, '2 months ago'],
  [456 * DAY, 'a year ago'],
  [700 * DAY, '2 years ago'],
  [-5 * MINUTE, '5 minutes ago'],
])('shows an age of %s seconds as "%s"', (seconds, text) => {
  expect(convertToDateAgo(before(seconds), now)).toBe(text);
});

// Days are rounded up here: 2 days and 1 hour count as 3.
it.each([
  [2 * DAY, 'success'],
  [2 * DAY + HOUR, 'warning'],
  [6 * DAY, 'warning'],
  [6 * DAY + HOUR, 'danger'],
])('colors a request that is %s seconds old as %s', (seconds, color) => {
  expect(ageColor(before(seconds), now)).toBe(color);
});

// Days are rounded to the nearest here: 60 hours become "3 days ago", so color 2.
it.each([
  [59 * MINUTE, 1],
  [2 * DAY + 11 * HOUR, 1],
  [2 * DAY + 12 * HOUR, 2],
  [5 * DAY + 11 * HOUR, 2],
  [5 * DAY + 12 * HOUR, 3],
  [31 * DAY, 3],
  [400 * DAY, 3],
])('colors a work item that is %s seconds old as %s', (seconds, color) => {
  expect(itemAge(before(seconds), now).color).toBe(color);
});

it('shows no age for an invalid date', () => {
  expect(convertToDateAgo('last week', now)).toBe('');
  expect(ageColor('last week', now)).toBe('success');
  expect(itemAge('last week', now)).toEqual({ displayDate: '', color: 1 });
});

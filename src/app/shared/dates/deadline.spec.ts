import { describe, expect, it } from 'vitest';
import {
  certifConvertToDateToGo,
  daysLeftColor,
  deadlineColor,
  type DeadlineVariant,
} from './deadline';

const now = Date.parse('2026-03-02T12:00:00Z');
const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const inSeconds = (seconds: number) => new Date(now + seconds * 1000).toISOString();

describe('the text for a deadline', () => {
  it.each<[seconds: number, text: string, variant?: DeadlineVariant]>([
    [45, 'a few seconds to go'],
    [60, 'a minute to go'],
    [61, '1 minutes to go'],
    [90, '2 minutes to go'],
    [HOUR, 'an hour to go'],
    [91 * MINUTE, '2 hours to go'],
    [24 * HOUR, '1 day to go'],
    [37 * HOUR, '2 days to go'],
    [40 * DAY, 'a month to go'],
    [46 * DAY, '2 months to go'],
    [20 * 30.416 * DAY, 'a year to go'],
    [500 * DAY, '16 months to go', 'list'],
    [800 * DAY, '2 years to go'],
    [50 * DAY, '2 months left', 'left'],
    [800 * DAY, '26 months left', 'left'],
    [-3 * HOUR, '3 hours ago'],
    [-350 * DAY, '12 months ago'],
    [-350 * DAY, 'a year ago', 'list'],
    [-15 * 30.416 * DAY, 'a year ago'],
    [-715 * DAY, '2 years ago'],
    [-715 * DAY, '24 months ago', 'left'],
  ])('a deadline in %d seconds is shown as "%s"', (seconds, text, variant) => {
    expect(certifConvertToDateToGo(inSeconds(seconds), variant, now)).toBe(text);
  });

  it('is empty for an invalid date', () => {
    expect(certifConvertToDateToGo('soon')).toBe('');
    expect(certifConvertToDateToGo(null)).toBe('');
  });
});

it.each([
  ['5 hours to go', 'danger'],
  ['1 day to go', 'danger'],
  ['2 days left', 'danger'],
  ['3 days to go', 'warning'],
  ['7 days left', 'warning'],
  ['8 days to go', 'success'],
  ['a month to go', 'success'],
  ['20 days ago', 'danger'],
  ['', 'danger'],
])('the text "%s" has the color %s', (text, color) => {
  expect(deadlineColor(text)).toBe(color);
});

it.each([
  [2 * DAY, 'danger'],
  [2 * DAY + HOUR, 'warning'],
  [6 * DAY + HOUR, 'success'],
  [-DAY, 'danger'],
  [NaN, 'danger'],
])('a deadline in %d seconds has the color %s', (seconds, color) => {
  const date = Number.isNaN(seconds) ? 'soon' : inSeconds(seconds);
  expect(daysLeftColor(date, now)).toBe(color);
});

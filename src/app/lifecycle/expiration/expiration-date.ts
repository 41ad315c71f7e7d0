import { daysAfter, spanBetween } from '../start/action-dates';

export interface DaysAndHours {
  days: number;
  hours: number;
}

const HOUR = 3_600_000;
/**
 * Highest number of days that a user can enter, about 270 years. The year of the resulting date
 * then still has four digits.
 */
const MAX_DAYS = 99_999;

export function truncateToMinute(date: Date) {
  return new Date(date.getTime() - (date.getTime() % 60_000));
}

/**
 * Returns the same day of the next month. If the next month has no such day, returns a date at the
 * beginning of the month after it. For example, January 31 becomes March 2 or 3.
 */
export function monthAfter(now: Date) {
  const date = new Date(now);
  date.setMonth(date.getMonth() + 1);
  return truncateToMinute(date);
}

/**
 * Converts the entered texts to whole numbers of at least 0. If there are 24 hours or more,
 * converts them to days.
 */
export function parseDaysAndHours(days: unknown, hours: unknown): DaysAndHours {
  const toWholeNumber = (typed: unknown) =>
    Math.min(MAX_DAYS, Math.max(0, Math.trunc(Number(typed)) || 0));
  return {
    days: toWholeNumber(days) + Math.floor(toWholeNumber(hours) / 24),
    hours: toWholeNumber(hours) % 24,
  };
}

/** Adds days and hours to a date. Adding days keeps the time of day, even if the clocks change. */
export function dateAfter(now: Date, { days, hours }: DaysAndHours) {
  return truncateToMinute(daysAfter(new Date(now.getTime() + hours * HOUR), days));
}

/**
 * Returns the days and hours from `now` until `date`, rounded to the nearest hour. This is the
 * inverse of `dateAfter`.
 */
export function daysAndHoursUntil(now: Date, date: Date): DaysAndHours {
  const { days, hours } = spanBetween(new Date(now.getTime() - HOUR / 2), date);
  return { days, hours };
}

import { toIsoString } from '../../core/formats/dates';

const MINUTE = 60_000;

/** How far ahead something lies. */
export interface TimeSpan {
  days: number;
  hours: number;
  minutes: number;
}

export const ZERO_TIME_SPAN: TimeSpan = { days: 0, hours: 0, minutes: 0 };

/** Nothing is scheduled beyond the start of this day in five years. */
export function latestScheduleDate(now: Date) {
  return new Date(now.getFullYear() + 5, now.getMonth(), now.getDate());
}

/**
 * The moment so far ahead, and how that reads: 90 minutes are 1 hour and 30. Days are those of the calendar, so
 * the one on which the clocks change is a day too.
 */
export function dateAfterTimeSpan(typed: TimeSpan, now: Date) {
  const toWholeNumber = (count: number) => Math.max(0, Math.floor(count) || 0);
  const minutes =
    (toWholeNumber(typed.days) * 24 + toWholeNumber(typed.hours)) * 60 +
    toWholeNumber(typed.minutes);
  const span = { days: Math.floor(minutes / (24 * 60)), ...toHoursAndMinutes(minutes % (24 * 60)) };
  const later = new Date(now.getTime() + (span.hours * 60 + span.minutes) * MINUTE);
  const next = daysAfter(later, span.days);
  const last = latestScheduleDate(now);
  return next < last
    ? { date: toIsoString(next), span }
    : { date: toIsoString(last), span: spanBetween(now, last) };
}

/** How far ahead a date lies. The minute that has begun counts. */
export function timeSpanUntil(date: string, now: Date) {
  return spanBetween(new Date(now.getTime() - now.getMilliseconds() - MINUTE), new Date(date));
}

function spanBetween(from: Date, to: Date): TimeSpan {
  const minutesLeftAfter = (days: number) =>
    Math.floor((daysAfter(to, -days).getTime() - from.getTime()) / MINUTE);
  let days = Math.max(0, Math.floor(minutesLeftAfter(0) / (24 * 60)) + 1);
  while (days && minutesLeftAfter(days) < 0) days--;
  return { days, ...toHoursAndMinutes(Math.max(0, minutesLeftAfter(days))) };
}

function toHoursAndMinutes(minutes: number) {
  return { hours: Math.floor(minutes / 60), minutes: minutes % 60 };
}

function daysAfter(date: Date, days: number) {
  const next = new Date(date);
  // Setting the same day again would take the hour that a clock change repeats for its first time round.
  if (days) next.setDate(next.getDate() + days);
  return next;
}

/** False where either is empty. */
export function isBefore(date: string, other: string | Date) {
  return Date.parse(date) < new Date(other).getTime();
}

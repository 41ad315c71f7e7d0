import { toIsoString } from '../../core/formats/dates';

const MINUTE = 60_000;

/** Time between now and a scheduled date. */
export interface TimeSpan {
  days: number;
  hours: number;
  minutes: number;
}

export const ZERO_TIME_SPAN: TimeSpan = { days: 0, hours: 0, minutes: 0 };

/** Returns the latest date that can be scheduled: the start of the same day in five years. */
export function latestScheduleDate(now: Date) {
  return new Date(now.getFullYear() + 5, now.getMonth(), now.getDate());
}

/**
 * Returns the date after a time span, and the normalized time span. For example, 90 minutes become
 * 1 hour and 30 minutes. Days are calendar days, even if a day has 23 or 25 hours because the
 * clocks change.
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

/**
 * Returns the time span from now until the date. The current minute counts too: at 10:00:40, the
 * time until 10:05 is 5 minutes.
 */
export function timeSpanUntil(date: string, now: Date) {
  return spanBetween(new Date(now.getTime() - now.getMilliseconds() - MINUTE), new Date(date));
}

/** Returns the calendar days, hours and minutes from one date until another. */
export function spanBetween(from: Date, to: Date): TimeSpan {
  const minutesLeftAfter = (days: number) =>
    Math.floor((daysAfter(to, -days).getTime() - from.getTime()) / MINUTE);
  let days = Math.max(0, Math.floor(minutesLeftAfter(0) / (24 * 60)) + 1);
  while (days && minutesLeftAfter(days) < 0) days--;
  return { days, ...toHoursAndMinutes(Math.max(0, minutesLeftAfter(days))) };
}

function toHoursAndMinutes(minutes: number) {
  return { hours: Math.floor(minutes / 60), minutes: minutes % 60 };
}

export function daysAfter(date: Date, days: number) {
  const next = new Date(date);
  // If `days` is 0, don't call `setDate`, because it can change the time. On the day when the
  // clocks are set back, 02:30 occurs twice, and `setDate` would change the second 02:30 to the
  // first.
  if (days) next.setDate(next.getDate() + days);
  return next;
}

/** Returns false if either date is empty. */
export function isBefore(date: string, other: string | Date) {
  return Date.parse(date) < new Date(other).getTime();
}

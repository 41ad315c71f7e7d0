import { toIsoString } from '../../core/formats/dates';

const MINUTE = 60_000;

/** How far ahead something lies. */
export interface TimeSpan {
  days: number;
  hours: number;
  minutes: number;
}

export const NO_SPAN: TimeSpan = { days: 0, hours: 0, minutes: 0 };

/** Nothing is scheduled beyond the start of this day in five years. */
export function lastMoment(now: Date) {
  return new Date(now.getFullYear() + 5, now.getMonth(), now.getDate());
}

/**
 * The moment so far ahead, and how that reads: 90 minutes are 1 hour and 30. Days are those of the calendar, so
 * the one on which the clocks change is a day too.
 */
export function momentAfter(typed: TimeSpan, now: Date) {
  const whole = (count: number) => Math.max(0, Math.floor(count) || 0);
  const minutes = (whole(typed.days) * 24 + whole(typed.hours)) * 60 + whole(typed.minutes);
  const span = { days: Math.floor(minutes / (24 * 60)), ...hoursOf(minutes % (24 * 60)) };
  const later = new Date(now.getTime() + (span.hours * 60 + span.minutes) * MINUTE);
  const next = daysAfter(later, span.days);
  const last = lastMoment(now);
  return next < last
    ? { date: toIsoString(next), span }
    : { date: toIsoString(last), span: spanBetween(now, last) };
}

/** How far ahead a date lies. The minute that has begun counts. */
export function timeSpanUntil(date: string, now: Date) {
  return spanBetween(new Date(now.getTime() - now.getMilliseconds() - MINUTE), new Date(date));
}

function spanBetween(from: Date, to: Date): TimeSpan {
  const minutesBeside = (days: number) =>
    Math.floor((daysAfter(to, -days).getTime() - from.getTime()) / MINUTE);
  let days = Math.max(0, Math.floor(minutesBeside(0) / (24 * 60)) + 1);
  while (days && minutesBeside(days) < 0) days--;
  return { days, ...hoursOf(Math.max(0, minutesBeside(days))) };
}

function hoursOf(minutes: number) {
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

import { toIsoString } from '../../core/formats/dates';

const MINUTE = 60_000;

/** How far ahead something lies. */
export interface Span {
  days: number;
  hours: number;
  minutes: number;
}

export const NO_SPAN: Span = { days: 0, hours: 0, minutes: 0 };

/** Nothing is scheduled beyond the start of this day in five years. */
export function lastMoment(now: Date) {
  return new Date(now.getFullYear() + 5, now.getMonth(), now.getDate());
}

/** The moment so far ahead, and how that reads: 90 minutes are 1 hour and 30. Days are those of the calendar. */
export function momentAfter(typed: Span, now: Date) {
  const whole = (count: number) => Math.max(0, Math.floor(count) || 0);
  const next = new Date(now.getTime() + (whole(typed.minutes) + whole(typed.hours) * 60) * MINUTE);
  // Setting the same day again would take the hour that a clock change repeats for its first time round.
  if (whole(typed.days)) next.setDate(next.getDate() + whole(typed.days));
  const moment = next < lastMoment(now) ? next : lastMoment(now);
  return { date: toIsoString(moment), span: spanOf(moment.getTime() - now.getTime()) };
}

/** How far ahead a date lies. The minute that has begun counts. */
export function spanUntil(date: string, now: Date) {
  const thisSecond = now.getTime() - now.getMilliseconds();
  return spanOf(Math.max(0, Date.parse(date) - thisSecond + MINUTE));
}

function spanOf(milliseconds: number): Span {
  const minutes = Math.floor(milliseconds / MINUTE);
  const hours = Math.floor(minutes / 60);
  return { days: Math.floor(hours / 24), hours: hours % 24, minutes: minutes % 60 };
}

/** False where either is empty. */
export function isBefore(date: string, other: string | Date) {
  return Date.parse(date) < new Date(other).getTime();
}

export interface DaysAndHours {
  days: number;
  hours: number;
}

const HOUR = 3_600_000;
/** More than a lifetime in days, and still a year of four digits. */
const MAX_DAYS = 99_999;

export function truncateToMinute(date: Date) {
  return new Date(date.getTime() - (date.getTime() % 60_000));
}

/** A day that the next month doesn't have runs over into the one after it. */
export function monthAfter(now: Date) {
  const date = new Date(now);
  date.setMonth(date.getMonth() + 1);
  return truncateToMinute(date);
}

/** What was typed as whole numbers from 0, with less than a day in the hours. */
export function parseDaysAndHours(days: unknown, hours: unknown): DaysAndHours {
  const toWholeNumber = (typed: unknown) =>
    Math.min(MAX_DAYS, Math.max(0, Math.trunc(Number(typed)) || 0));
  return {
    days: toWholeNumber(days) + Math.floor(toWholeNumber(hours) / 24),
    hours: toWholeNumber(hours) % 24,
  };
}

/** Days are those of the calendar, which keep the time of day when the clocks change. */
export function dateAfter(now: Date, { days, hours }: DaysAndHours) {
  const date = new Date(now);
  // Setting it anew would turn the second 02:30 of that night into the first.
  if (days) date.setDate(date.getDate() + days);
  return truncateToMinute(new Date(date.getTime() + hours * HOUR));
}

/** The way back from `dateAfter`, to the nearest hour. */
export function daysAndHoursUntil(now: Date, date: Date): DaysAndHours {
  const hoursLeftAfter = (days: number) =>
    Math.round((date.getTime() - dateAfter(now, { days, hours: 0 }).getTime()) / HOUR);
  let days = Math.max(0, Math.floor(hoursLeftAfter(0) / 24) + 1);
  while (days && hoursLeftAfter(days) < 0) days--;
  return { days, hours: Math.max(0, hoursLeftAfter(days)) };
}

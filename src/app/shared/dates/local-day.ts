import {
  toFirstMinuteIsoString,
  toIsoString,
  toLastMinuteIsoString,
} from '../../core/formats/dates';

/** Which end of a filter's period a date is. */
export type PeriodEnd = 'first' | 'last';

/** Returns the first or the last second of today, so that a filter from today to today covers the whole day. */
export function endOfToday(end: PeriodEnd) {
  return end === 'first' ? toFirstMinuteIsoString(new Date()) : toLastMinuteIsoString(new Date());
}

/** The day that the date picker shows for a text, as YYYY-MM-DD. A day without a time is the person's own. */
export function localDay(text: string) {
  return /^\d{4}-\d\d-\d\d$/.test(text) ? text : toIsoString(new Date(text)).slice(0, 10);
}

/** The same day twice is in order, whatever the times; so is a pair with an open end. */
export function isInOrder(from: string, to: string) {
  return !from || !to || localDay(from) <= localDay(to);
}

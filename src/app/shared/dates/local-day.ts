import {
  toFirstMinuteIsoString,
  toIsoString,
  toLastMinuteIsoString,
} from '../../core/formats/dates';

/** Whether a date is the first or the last day of a filter's period. */
export type PeriodEnd = 'first' | 'last';

/**
 * Returns the beginning or the end of today, depending on `end`. This way, a filter from today to
 * today covers the whole day.
 */
export function endOfToday(end: PeriodEnd) {
  return end === 'first' ? toFirstMinuteIsoString(new Date()) : toLastMinuteIsoString(new Date());
}

/**
 * Returns the local day of a date as YYYY-MM-DD, as the date picker shows it. A date without a time
 * is already a local day.
 */
export function localDay(text: string) {
  return /^\d{4}-\d\d-\d\d$/.test(text) ? text : toIsoString(new Date(text)).slice(0, 10);
}

/**
 * Returns whether the first date isn't after the last one. Ignores the time of day. An empty date
 * means no limit, so it's always in order.
 */
export function isInOrder(from: string, to: string) {
  return !from || !to || localDay(from) <= localDay(to);
}

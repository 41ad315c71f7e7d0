/**
 * Turns the age of a date, rounded to whole seconds, into a phrase. The limits are tested in
 * ascending order, and each test relies on the earlier ones having failed.
 */
const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const WEEK = 7 * DAY;
const MONTH = 30 * DAY;
/**
 * This makes 360 days, a multiple of `MONTH`, so "12 months ago" can't occur: 359 days give 11
 * months, and 360 days give "a year ago".
 */
const YEAR = 12 * MONTH;

/** Describes in words how long ago a date was. For future dates, returns "Just now". */
export function fuzzyDate(date: Date) {
  const seconds = Math.round((Date.now() - date.getTime()) / 1000);
  const count = (unit: number) => Math.floor(seconds / unit);
  if (seconds < 30) return 'Just now';
  if (seconds < MINUTE) return `${seconds} seconds ago`;
  if (seconds < 2 * MINUTE) return 'a minute ago';
  if (seconds < HOUR) return `${count(MINUTE)} minutes ago`;
  if (count(HOUR) === 1) return '1 hour ago';
  if (seconds < DAY) return `${count(HOUR)} hours ago`;
  if (seconds < 2 * DAY) return 'yesterday';
  if (seconds < WEEK) return `${count(DAY)} days ago`;
  if (seconds < 2 * WEEK) return 'a week ago';
  if (seconds < MONTH) return `${count(WEEK)} weeks ago`;
  if (seconds < 2 * MONTH) return 'a month ago';
  if (seconds < YEAR) return `${count(MONTH)} months ago`;
  return seconds < 2 * YEAR ? 'a year ago' : `${count(YEAR)} years ago`;
}

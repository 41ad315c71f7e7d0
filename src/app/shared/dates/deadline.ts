const DAY = 86_400_000;

/**
 * Format of a deadline's text:
 *
 * - `standard` counts in years from 16 months on.
 * - `list`, for older lists, counts in years only for past dates, from 12 months on.
 * - `left`, for campaigns, never counts in years, and ends with "left" instead of "to go".
 */
export type DeadlineVariant = 'standard' | 'list' | 'left';

/**
 * Returns the time until or since a date in words. Each unit is rounded from the next smaller unit.
 */
export function certifConvertToDateToGo(
  date: string | null | undefined,
  variant: DeadlineVariant = 'standard',
  now = Date.now(),
) {
  const seconds = Math.round((Date.parse(date ?? '') - now) / 1000);
  if (Number.isNaN(seconds)) return '';
  const minutes = Math.round(seconds / 60);
  const hours = Math.round(minutes / 60);
  const days = Math.round(hours / 24);
  const months = Math.round(days / 30.416);
  const years = Math.round(days / 365);

  if (seconds >= 0) return `${ahead()} ${variant === 'left' ? 'left' : 'to go'}`;
  return `${past()} ago`;

  function ahead() {
    if (seconds <= 45) return 'a few seconds';
    if (seconds <= 60) return 'a minute';
    if (minutes <= 59) return `${minutes} minutes`;
    if (minutes <= 90) return 'an hour';
    if (hours <= 22) return `${hours} hours`;
    if (hours <= 36) return '1 day';
    if (days <= 30) return `${days} days`;
    if (months < 2) return 'a month';
    if (variant !== 'standard' || months <= 15) return `${months} months`;
    return months <= 23 ? 'a year' : `${years} years`;
  }

  function past() {
    if (seconds >= -45) return 'a few seconds';
    if (seconds >= -60) return 'a minute';
    if (minutes >= -59) return `${-minutes} minutes`;
    if (minutes >= -90) return 'an hour';
    if (hours >= -22) return `${-hours} hours`;
    if (hours >= -36) return '1 day';
    if (days >= -30) return `${-days} days`;
    if (months > -2) return 'a month';
    if (variant === 'left' || months > (variant === 'list' ? -12 : -15)) return `${-months} months`;
    return months >= -23 ? 'a year' : `${-years} years`;
  }
}

export type DeadlineColor = 'success' | 'warning' | 'danger';

/**
 * Returns the color for a deadline's text. Uses the text instead of the date so that both always
 * match. Past deadlines are as urgent as deadlines in the next two days.
 */
export function deadlineColor(text: string): DeadlineColor {
  if (!/ (to go|left)$/.test(text)) return 'danger';
  if (/month|year/.test(text)) return 'success';
  const days = /^(\d+) days?/.exec(text);
  if (!days || Number(days[1]) < 3) return 'danger';
  return Number(days[1]) > 7 ? 'success' : 'warning';
}

/** Returns the color for the number of days until a date. A partial day counts as a whole day. */
export function daysLeftColor(date: string | null | undefined, now = Date.now()): DeadlineColor {
  const days = Math.ceil((Date.parse(date ?? '') - now) / DAY);
  if (days >= 7) return 'success';
  return days >= 3 ? 'warning' : 'danger';
}

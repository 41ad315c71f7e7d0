const DAY = 86_400_000;

/**
 * From 16 months on, years are counted. With "list", for old lists, that begins at 12 for the past, and never for what
 * lies ahead. With "left", for campaigns, there are no years, and " left" stands in place of " to go".
 */
export type DeadlineVariant = 'standard' | 'list' | 'left';

/** How long until a date, or since, in words. Each unit is rounded from the one before it. */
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

/** By the deadline's text, so that both always agree. What is past is as urgent as what is near. */
export function deadlineColor(text: string): DeadlineColor {
  if (!/ (to go|left)$/.test(text)) return 'danger';
  if (/month|year/.test(text)) return 'success';
  const days = /^(\d+) days?/.exec(text);
  if (!days || Number(days[1]) < 3) return 'danger';
  return Number(days[1]) > 7 ? 'success' : 'warning';
}

/** By the days that are left, where a day that has begun counts whole. */
export function daysLeftColor(date: string | null | undefined, now = Date.now()): DeadlineColor {
  const days = Math.ceil((Date.parse(date ?? '') - now) / DAY);
  if (days >= 7) return 'success';
  return days >= 3 ? 'warning' : 'danger';
}

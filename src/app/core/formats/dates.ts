const NEVER = 'Never';

/** Returns the date that the servers use for "never". */
export const minDate = () => '0001-01-01T00:00:00.000+00:00';

/**
 * Returns whether the date means "never": it's missing, or in the year 1, 1969 or 1970. Fractions
 * of a second are removed first, because those in "12:00:00.0001Z" aren't the year 1.
 */
export function isNeverDate(date: string | null | undefined) {
  return !date || /1970|1969|0001/.test(date.replace(/\.\d+/, ''));
}

/**
 * Returns the date in the user's local format, or "Never". Text that isn't a date stays unchanged.
 */
export function toDateString(date: string | null | undefined) {
  return isNeverDate(date) ? NEVER : toLocalText(date);
}

/**
 * Returns a date in the user's local format. Unlike `toDateString`, never returns "Never". Dates
 * without a time zone are local. Text that isn't a date stays unchanged.
 */
export function toLocalText(date: string | null | undefined) {
  return formatDate(date, (time) => time.toLocaleString());
}

/**
 * Returns the day without a time, such as "Jan 4, 2027". Text that isn't a date stays unchanged.
 */
export function toMediumDate(date: string | null | undefined) {
  return formatDate(date, (day) => day.toLocaleDateString('en-US', { dateStyle: 'medium' }));
}

/**
 * Returns the day and time, such as "Jan 4, 2027, 02:20 PM". Text that isn't a date stays
 * unchanged.
 */
export function toMediumMoment(date: string | null | undefined) {
  return formatDate(date, (moment) => {
    const time = moment.toLocaleTimeString('en-US', { hour: '2-digit', minute: '2-digit' });
    // Replace the narrow space that some browsers insert before AM and PM.
    return `${toMediumDate(date)}, ${time.replace(/\s/, ' ')}`;
  });
}

/** Returns the same text as `toDateString`, but with characters that a PDF can display. */
export function toPrintedDate(date: string | null | undefined) {
  return toPrintedText(toDateString(date), toMediumMoment(date));
}

/**
 * Returns the text of a date for a PDF. The font of the PDF contains only Latin, Greek and Cyrillic
 * characters. Dates in other scripts, such as Arabic and Korean, are replaced with the English
 * text.
 */
export function toPrintedText(text: string, english: string) {
  // Replace the narrow space that some browsers insert before AM and PM.
  const printed = text.replaceAll('\u202f', ' ');
  return /^[\0-\u052f]*$/.test(printed) ? printed : english;
}

function formatDate(date: string | null | undefined, words: (time: Date) => string) {
  if (!date) return '';
  const time = new Date(/^\d{4}-\d\d-\d\d$/.test(date) ? `${date}T00:00` : date);
  return Number.isNaN(time.getTime()) ? date : words(time);
}

/** Returns the local date and time with the offset from UTC, such as 2023-08-23T14:05:09+02:00. */
export function toIsoString(date: Date) {
  const minutes = -date.getTimezoneOffset();
  const offset = `${twoDigits(Math.floor(Math.abs(minutes) / 60))}:${twoDigits(Math.abs(minutes) % 60)}`;
  const time = [date.getHours(), date.getMinutes(), date.getSeconds()].map(twoDigits).join(':');
  const day = [
    String(date.getFullYear()).padStart(4, '0'),
    twoDigits(date.getMonth() + 1),
    twoDigits(date.getDate()),
  ];
  return `${day.join('-')}T${time}${minutes < 0 ? '-' : '+'}${offset}`;
}

export function toFirstMinuteIsoString(date: Date) {
  const first = new Date(date);
  first.setHours(0, 0, 0);
  return toIsoString(first);
}

export function toLastMinuteIsoString(date: Date) {
  const last = new Date(date);
  last.setHours(23, 59, 59);
  return toIsoString(last);
}

function twoDigits(number: number) {
  return String(number).padStart(2, '0');
}

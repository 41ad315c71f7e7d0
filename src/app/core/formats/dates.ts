const NEVER = 'Never';

/** Stands for a date that never comes. */
export const minDate = () => '0001-01-01T00:00:00.000+00:00';

/** Fractions of a second don't count: ".0001Z" is no year. */
export function isNeverDate(date: string | null | undefined) {
  return !date || /1970|1969|0001/.test(date.replace(/\.\d+/, ''));
}

/** A text that is no date stays as it is. */
export function toDateString(date: string | null | undefined) {
  return isNeverDate(date) ? NEVER : toLocalText(date);
}

/** Any date in the person's own form, also one of 1970. Without a zone it is local; what is no date stays. */
export function toLocalText(date: string | null | undefined) {
  return inWords(date, (time) => time.toLocaleString());
}

/** The day alone, such as "Jan 4, 2027". What is no date stays. */
export function toMediumDate(date: string | null | undefined) {
  return inWords(date, (day) => day.toLocaleDateString('en-US', { dateStyle: 'medium' }));
}

/** The same with its time, such as "Jan 4, 2027, 02:20 PM". */
export function toMediumMoment(date: string | null | undefined) {
  return inWords(date, (moment) => {
    const time = moment.toLocaleTimeString('en-US', { hour: '2-digit', minute: '2-digit' });
    // Some browsers put a narrow space before AM and PM.
    return `${toMediumDate(date)}, ${time.replace(/\s/, ' ')}`;
  });
}

/** The same as `toDateString` for a PDF. */
export function toPrintedDate(date: string | null | undefined) {
  return toPrintedText(toDateString(date), toMediumMoment(date));
}

/**
 * Returns the text of a date for a PDF. The PDF's font has only Latin, Greek and Cyrillic characters, so that other texts,
 * such as Arabic and Korean ones, are replaced by the English one.
 */
export function toPrintedText(text: string, english: string) {
  // Some browsers put a narrow space before AM and PM.
  const printed = text.replaceAll('\u202f', ' ');
  return /^[\0-\u052f]*$/.test(printed) ? printed : english;
}

function inWords(date: string | null | undefined, words: (time: Date) => string) {
  if (!date) return '';
  const time = new Date(/^\d{4}-\d\d-\d\d$/.test(date) ? `${date}T00:00` : date);
  return Number.isNaN(time.getTime()) ? date : words(time);
}

/** Local date and time with the offset from UTC, such as 2023-08-23T14:05:09+02:00. */
export function toIsoString(date: Date) {
  const minutes = -date.getTimezoneOffset();
  const offset = `${two(Math.floor(Math.abs(minutes) / 60))}:${two(Math.abs(minutes) % 60)}`;
  const time = [date.getHours(), date.getMinutes(), date.getSeconds()].map(two).join(':');
  const day = [
    String(date.getFullYear()).padStart(4, '0'),
    two(date.getMonth() + 1),
    two(date.getDate()),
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

function two(number: number) {
  return String(number).padStart(2, '0');
}

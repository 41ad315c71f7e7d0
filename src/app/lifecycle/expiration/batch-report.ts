import type { ExpirationRow } from '../../core/api/users/lcm.service';
import { shortenList } from '../../core/formats/shorten-list';
import { isNeverDate, toIsoString, toMediumDate, toMediumMoment } from '../../core/formats/dates';
import { linesText, rejectedLinesText } from '../../core/formats/read-file';
import { createDuplicateCheck } from '../../core/formats/duplicate-check';
import { personKey } from '../../core/session/access-token';
import { ReturnCode } from '../../core/constants/return-codes';
import { accountOf } from '../../shared/people/person-name';

export interface ExpirationFile {
  users: ExpirationRow[];
  /** Line numbers of the `users` in the file. */
  lines: readonly number[];
  rejectedLines: readonly number[];
}

/**
 * Returns whether the date is valid and starts with YYYY-MM-DD, as in the template file for the
 * import. Other formats are ambiguous: 05/01/2027 can mean May 1 or January 5.
 */
function isIsoDate(date: string) {
  const day = /^\d{4}-\d\d-\d\d(?=T|$)/.exec(date)?.[0];
  return !!day && toIsoString(new Date(`${day}T00:00`)).startsWith(day);
}

/** Returns whether the date has passed. A date without a time lasts until the end of the day. */
function isPast(date: string, now: Date) {
  const end = date.includes('T') ? date : `${date}T23:59:59`;
  return isIsoDate(date) && !isNeverDate(date) && new Date(end) < now;
}

/**
 * Returns the date with the name of the month, so that it is unambiguous. Dates that aren't in ISO
 * format are returned as written in the file, because the server may read them differently.
 */
export function expirationText({ expirationIsoDateTime: date }: ExpirationRow) {
  if (isNeverDate(date)) return 'Never';
  if (!isIsoDate(date)) return date;
  return date.includes('T') ? toMediumMoment(date) : toMediumDate(date);
}

/**
 * Returns warnings about the file, one for each type of problem. The user should read them before
 * sending the rows.
 */
export function fileReport({ users, lines, rejectedLines }: ExpirationFile, now = new Date()) {
  const linesWhere = (matches: (row: ExpirationRow) => boolean) =>
    lines.filter((_, at) => matches(users[at]));
  const hasQuotes = (row: ExpirationRow) => Object.values(row).join('').includes('"');
  const isRepeated = createDuplicateCheck<ExpirationRow>(({ domain, userId }) =>
    personKey(domain, userId),
  );
  return [
    rejectedLinesText(rejectedLines),
    linesText(
      linesWhere(hasQuotes),
      'quotation marks, which would become part of the names and dates',
      ['contains', 'contain'],
    ),
    linesText(
      linesWhere((row) => {
        const text = expirationText(row);
        return !hasQuotes(row) && text === row.expirationIsoDateTime;
      }),
      'a date that may be misread (use the format 2027-01-31)',
      ['has', 'have'],
    ),
    linesText(
      linesWhere((row) => isPast(row.expirationIsoDateTime, now)),
      'a date in the past',
      ['has', 'have'],
    ),
    linesText(linesWhere(isRepeated), 'a user from an earlier line', ['repeats', 'repeat']),
  ].filter(Boolean);
}

export const hasFailed = ({ resultCode = ReturnCode.SUCCESS }: ExpirationRow) =>
  resultCode !== ReturnCode.SUCCESS;

/**
 * Returns an error message with the number of changed expirations and the accounts that weren't
 * changed. Returns undefined if all expirations were changed.
 */
export function failedExpirationsText(users: readonly ExpirationRow[]) {
  const failed = users.filter(hasFailed);
  if (!failed.length) return undefined;
  const changed = users.length - failed.length;
  return `${changed} of ${users.length} expiration dates were changed.\n\nNot changed: ${shortenList(failed.map(accountOf))}`;
}

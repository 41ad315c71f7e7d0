import { createYieldTimer } from '../export/yield-to-browser';
import { Refusal } from '../http/refusal';
import { shortenList } from './shorten-list';

/** First bytes of every workbook, because workbooks are ZIP archives. */
const ZIP_SIGNATURE = [0x50, 0x4b, 3, 4];

export const FILE_UNREAD = "We couldn't read the file. Select it again.";

const NOT_UTF8 =
  "Some characters in this file can't be read. In Excel, save it as CSV UTF-8, then select the new file.";

interface Contents {
  bytes: ArrayBuffer;
  'data URL': string;
}

export function readFile<Form extends keyof Contents>(file: Blob, as: Form) {
  return new Promise<Contents[Form]>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as Contents[Form]);
    reader.onerror = () =>
      reject(
        new Error('oops, something went wrong with the file reader.', { cause: reader.error }),
      );
    if (as === 'bytes') reader.readAsArrayBuffer(file);
    else reader.readAsDataURL(file);
  });
}

/**
 * Decodes text in the given encoding. If the text has a different encoding, throws a `Refusal` that
 * tells the user what to do. Guessing the encoding could change letters in names or passwords.
 */
export function decodeText(bytes: ArrayBuffer, encoding = 'utf-8') {
  try {
    return new TextDecoder(encoding, { fatal: true }).decode(bytes);
  } catch (cause) {
    throw new Refusal(NOT_UTF8, { cause });
  }
}

/**
 * Returns the encoding of a file. Only UTF-16 with a byte order mark can be detected, and
 * everything else is treated as UTF-8.
 */
function encodingOf([first, second]: Uint8Array) {
  if (first === 0xff && second === 0xfe) return 'utf-16le';
  return first === 0xfe && second === 0xff ? 'utf-16be' : 'utf-8';
}

/**
 * Returns whether the first line of a list contains data instead of column names. This is the case
 * if other rows contain the same domain. If the first field isn't called "Domain", it's also the
 * case if the user, password or date doesn't look like a column name.
 *
 * Quotes and explanations in parentheses, as in "Date (ISO 8601)", are ignored.
 */
function isRow(fields: string[], rows: readonly string[][]) {
  const [domain = '', user, value] = fields.map((field) => field.replace(/\s\(.*\)/, ''));
  const isPerson = user !== undefined && /\d|\p{L}[.@\\]\p{L}/u.test(`${domain} ${user}`);
  const isValue = value !== undefined && /[\d!@$%^+=~]|^\P{L}*$/u.test(value);
  const isSame = ([other]: readonly string[]) => other.toLowerCase() === domain.toLowerCase();
  if (domain && rows.some(isSame)) return true;
  return !/\bdomain\b/i.test(domain) && (isPerson || isValue);
}

/**
 * Reads a CSV file with three columns, whose first line contains the column names. Fields are
 * separated by commas, or by semicolons if the line has no comma. Quotes have no special meaning.
 * Lines without any text are skipped, because spreadsheet programs write empty rows, too.
 *
 * Returns the rows, and:
 * - `lines`: the line number of each row, as in a text editor
 * - `rejectedLines`: the numbers of lines with more or fewer than three fields
 * - `lastColumnName`: the name of the last column, or an empty string
 *
 * If the first line contains data instead of column names, it's rejected, and its number is in
 * `rejectedLines`. Throws a `Refusal` for workbooks, unreadable files, and text that is neither
 * UTF-8 nor UTF-16 with a byte order mark.
 */
export async function readRows(file: Blob) {
  const rows: [string, string, string][] = [];
  let heading: string[] = [];
  const lines: number[] = [];
  const rejectedLines: number[] = [];
  const bytes = await readFile(file, 'bytes').catch((cause: unknown) => {
    throw new Refusal(FILE_UNREAD, { cause });
  });
  const start = new Uint8Array(bytes, 0, Math.min(bytes.byteLength, ZIP_SIGNATURE.length));
  if (ZIP_SIGNATURE.every((byte, at) => byte === start[at])) {
    throw new Refusal('This file is a workbook. Save it as CSV UTF-8, then select the new file.');
  }
  const text = decodeText(bytes, encodingOf(start));
  const yieldIfDue = createYieldTimer();
  for (const [at, line] of text.split(/\r?\n/).entries()) {
    await yieldIfDue();
    if (!line) continue;
    const fields = line.split(line.includes(',') ? ',' : ';').map((field) => field.trim());
    if (!at) heading = fields;
    else if (fields.length === 3 && !fields.some(Boolean)) continue;
    else if (fields.length === 3) {
      rows.push([fields[0], fields[1], fields[2]]);
      lines.push(at + 1);
    } else rejectedLines.push(at + 1);
  }
  const isHeading = !isRow(heading, rows);
  if (!isHeading) rejectedLines.unshift(1);
  return {
    rows,
    lines,
    rejectedLines,
    lastColumnName: isHeading && heading.length === 3 ? heading[2] : '',
  };
}

/**
 * Returns a message with the numbers of the rejected lines, or an empty string if there are none.
 */
export function rejectedLinesText(rejectedLines: readonly number[]) {
  return rejectedLines[0] === 1
    ? `${linesText(rejectedLines, 'skipped')}. The first line must contain the column names, and every line must have three columns.`
    : linesText(rejectedLines, 'skipped (wrong number of columns)');
}

/**
 * Returns a message about some lines, with their numbers, or an empty string if there are none.
 * `verb` contains the singular and the plural form.
 */
export function linesText(lines: readonly number[], problem: string, verb = ['was', 'were']) {
  if (!lines.length) return '';
  const count = lines.length === 1 ? `1 line ${verb[0]}` : `${lines.length} lines ${verb[1]}`;
  return `${count} ${problem}: ${shortenList(lines)}`;
}

import { createYieldTimer } from '../export/yield-to-browser';
import { Refusal } from '../http/refusal';
import { firstFew } from './first-few';

/** Workbooks are archives, and all of those begin so. */
const ARCHIVE_MARK = [0x50, 0x4b, 3, 4];

export const FILE_UNREAD = 'The file could not be read. Please choose it again.';

const NOT_UTF8 =
  'Some letters of this file would be lost. Please save it as "CSV UTF-8", as Excel calls it, and choose that one.';

interface Contents {
  bytes: ArrayBuffer;
  'data URL': string;
}

/** A whole file. Fails when it can't be read. */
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
 * Text in an encoding that is known. Any other fails with a `RefusedRow` that tells the way out: a guess could put
 * other letters into somebody's name or password.
 */
export function decodeText(bytes: ArrayBuffer, encoding = 'utf-8') {
  try {
    return new TextDecoder(encoding, { fatal: true }).decode(bytes);
  } catch (cause) {
    throw new Refusal(NOT_UTF8, { cause });
  }
}

/** Only a mark at the start tells UTF-16 from other bytes. */
function encodingOf([first, second]: Uint8Array) {
  if (first === 0xff && second === 0xfe) return 'utf-16le';
  return first === 0xfe && second === 0xff ? 'utf-16be' : 'utf-8';
}

/** Whether a text begins with several words, as in "Temp password 1". */
const hasWords = (text: string) => /^\p{L}+ \p{L}{2}/u.test(text);

/**
 * Whether a list begins with a row in place of the names of its columns: it is of a domain that comes again, or its
 * user, password or date is nothing that a column is called. Quotes make no difference to that, and neither does what a
 * name explains between brackets, as in "Date (ISO 8601)". Several words count as a name unless other rows have several
 * words there.
 */
function isRow(fields: string[], rows: readonly string[][]) {
  const [domain = '', user, value] = fields.map((field) => field.replace(/\s\(.*\)/, ''));
  const isPerson = user !== undefined && /\d|\p{L}[.@\\]\p{L}/u.test(`${domain} ${user}`);
  const isName =
    hasWords(value ?? '') && rows.length && !rows.some(([, , other]) => hasWords(other));
  const isValue = value !== undefined && !isName && /[\d!@$%^+=~]|^\P{L}*$/u.test(value);
  const isSame = ([other]: readonly string[]) => other.toLowerCase() === domain.toLowerCase();
  return isPerson || isValue || (!!domain && rows.some(isSame));
}

/**
 * A file of three columns, whose first line names them. Commas part the fields, or semicolons where a line has
 * no comma; quotes mean nothing. `lines` has the number of each row's line, as an editor counts them, and `unread`
 * those of the lines with more or fewer fields. Programs that make tables write empty rows too: without any text, a
 * line is none. `third` is what the last column is called, if anything. Text is UTF-8, or UTF-16 with its mark. Other
 * text, a workbook and a file that can't be read fail with a `RefusedRow`. A list without a heading loses its first row,
 * and `unread` tells it.
 */
export async function readRows(file: Blob) {
  const rows: [string, string, string][] = [];
  let heading: string[] = [];
  const lines: number[] = [];
  const unread: number[] = [];
  const bytes = await readFile(file, 'bytes').catch((cause: unknown) => {
    throw new Refusal(FILE_UNREAD, { cause });
  });
  const start = new Uint8Array(bytes, 0, Math.min(bytes.byteLength, ARCHIVE_MARK.length));
  if (ARCHIVE_MARK.every((byte, at) => byte === start[at])) {
    throw new Refusal(
      'This file is a workbook. Please save it as a CSV file ("CSV UTF-8" in Excel) and choose that one.',
    );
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
    } else unread.push(at + 1);
  }
  const isHeading = !isRow(heading, rows);
  if (!isHeading) unread.unshift(1);
  return { rows, lines, unread, third: isHeading && heading.length === 3 ? heading[2] : '' };
}

/** Tells the lines that `readRows` didn't take. Empty when it took all. */
export function rejectedLinesText(unread: readonly number[]) {
  const hint = unread[0] === 1 ? '. The first line is for the names of the columns.' : '';
  return linesText(unread, 'not read') + hint;
}

/** What became of some lines, and their numbers. Empty for none. `verb` is for one line and for several. */
export function linesText(lines: readonly number[], fate: string, verb = ['was', 'were']) {
  if (!lines.length) return '';
  const count = lines.length === 1 ? `1 line ${verb[0]}` : `${lines.length} lines ${verb[1]}`;
  return `${count} ${fate}: ${firstFew(lines)}`;
}

import { breather } from '../export/breathe';
import { Refusal } from '../http/refusal';
import { firstFew } from './first-few';

/** Workbooks are archives, and all of those begin so. */
const ARCHIVE_MARK = 'PK\x03\x04';

export const FILE_UNREAD = 'The file could not be read. Please choose it again.';

/** A whole file. Text is UTF-8, unless a mark at its start names UTF-16. Fails when it can't be read. */
export function readFile(file: Blob, as: 'text' | 'data URL') {
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () =>
      reject(
        new Error('oops, something went wrong with the file reader.', { cause: reader.error }),
      );
    if (as === 'text') reader.readAsText(file);
    else reader.readAsDataURL(file);
  });
}

/**
 * A file of three columns, whose first line names them. Commas part the fields, or semicolons where a line has
 * no comma; quotes mean nothing. `unread` has the numbers of the lines with more or fewer fields, as an editor
 * counts them. A workbook and a file that can't be read fail with a `Refusal`.
 */
export async function readRows(file: Blob) {
  const rows: [string, string, string][] = [];
  const unread: number[] = [];
  const text = await readFile(file, 'text').catch((cause: unknown) => {
    throw new Refusal(FILE_UNREAD, { cause });
  });
  if (text.startsWith(ARCHIVE_MARK)) {
    throw new Refusal('This file is a workbook. Please save it as a CSV file and choose that one.');
  }
  const lines = text.split(/\r?\n/);
  const breathe = breather();
  for (const [at, line] of lines.entries()) {
    await breathe();
    if (!at || !line) continue;
    const fields = line.split(line.includes(',') ? ',' : ';').map((field) => field.trim());
    if (fields.length === 3) rows.push([fields[0], fields[1], fields[2]]);
    else unread.push(at + 1);
  }
  return { rows, unread };
}

/** Tells the lines that `readRows` didn't take. Empty when it took all. */
export function unreadText(unread: readonly number[]) {
  if (!unread.length) return '';
  const lines = unread.length === 1 ? '1 line was' : `${unread.length} lines were`;
  return `${lines} not read: ${firstFew(unread)}`;
}

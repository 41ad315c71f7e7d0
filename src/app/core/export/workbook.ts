/**
 * A sheet with its name and rows. Rows are either records or arrays of cells. If they are arrays,
 * the first row is the header.
 */
export interface ExportSheet {
  wb: string;
  values: readonly object[];
}

type Cell = string | number | boolean | null;

interface Worksheet {
  sheet: string;
  data: Cell[][];
  columns?: { width: number }[];
}

const LONGEST_TEXT = 32_767;
const WIDEST_COLUMN = 255;
const NUMBER_WIDTH = 8;

/** Converts the data to worksheets, and omits sheets without rows. */
export function toWorksheets(sheets: ExportSheet[], arrayMode: boolean) {
  const filled = sheets.filter(({ values }) => values.length);
  // A workbook needs at least one sheet, even if there is no data.
  return (filled.length ? filled : sheets.slice(0, 1)).map(({ wb, values }) =>
    autofitColumns(values, {
      sheet: wb,
      data: arrayMode ? (values as unknown[][]).map((row) => row.map(toCell)) : toRows(values),
    }),
  );
}

/**
 * Returns a header with all field names, in order of their first appearance, and a row for each
 * record.
 */
function toRows(records: readonly object[]) {
  const fields = new Set<string>();
  for (const record of records) for (const field of Object.keys(record)) fields.add(field);
  const names = [...fields];
  return [
    names.map(toCell),
    ...records.map((record) => names.map((name) => toCell((record as Fields)[name]))),
  ];
}

type Fields = Record<string, unknown>;

function toCell(value: unknown): Cell {
  if (typeof value === 'boolean' || Number.isFinite(value)) return value as boolean | number;
  const text = toText(value).slice(0, LONGEST_TEXT);
  // The library stores each text as a key of a plain object. There, a text such as "constructor"
  // would be mistaken for a built-in property. Add a character to make the key different. The
  // library doesn't write this character to the file.
  return text in {} ? `${text}\u0001` : text || null;
}

/**
 * Returns the text of a cell. For a record, this is its name. A user's name is followed by the
 * account, because two users may have the same name. An access review has no name, so the name of
 * its campaign is used.
 */
function toText(value: unknown): string {
  if (value === null || value === undefined) return '';
  if (Array.isArray(value)) return value.map(toText).filter(Boolean).join(', ');
  if (typeof value !== 'object') return `${value as string | number}`;
  const { displayName, groupName, name, projectName, value: content } = value as Fields;
  const text = toText(content ?? displayName ?? groupName ?? name ?? projectName);
  const { domain, userId } = value as Fields;
  const account = [domain, userId].map(toText).filter(Boolean).join('/');
  return userId && text !== account ? `${text} (${account})`.trim() : text;
}

/**
 * Makes each column as wide as its longest text or its field name. In a column with numbers, texts
 * above the last number don't count, so that one long text doesn't stretch the column.
 */
export function autofitColumns(values: readonly object[], worksheet: Worksheet) {
  const fields = Object.keys(values[0] ?? {});
  const widths = fields.map(() => 0);
  for (const row of values as Fields[]) {
    fields.forEach((field, at) => {
      const cell = row[field];
      if (typeof cell === 'number') widths[at] = NUMBER_WIDTH;
      if (typeof cell === 'string') widths[at] = Math.max(widths[at], cell.length);
      widths[at] = Math.max(widths[at], field.length);
    });
  }
  worksheet.columns = widths.map((width) => ({ width: Math.min(width, WIDEST_COLUMN) }));
  return worksheet;
}

/** One sheet: its name, and its rows as records, or as lists of cells of which the first is the header. */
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

/** What a cell and a column can hold at most. */
const LONGEST_TEXT = 32_767;
const WIDEST_COLUMN = 255;
const NUMBER_WIDTH = 8;

/** Leaves out sheets without rows. */
export function toWorksheets(sheets: ExportSheet[], arrayMode: boolean) {
  const filled = sheets.filter(({ values }) => values.length);
  // A workbook needs a sheet, even when there is nothing to show.
  return (filled.length ? filled : sheets.slice(0, 1)).map(({ wb, values }) =>
    autofitColumns(values, {
      sheet: wb,
      data: arrayMode ? (values as unknown[][]).map((row) => row.map(toCell)) : toRows(values),
    }),
  );
}

/** A header of all field names, in the order in which they first appear, and a row for each record. */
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
  const text = readable(value).slice(0, LONGEST_TEXT);
  // The writer uses texts as keys of a plain object, which has some already, such as "constructor". A character
  // that it leaves out of the file makes another key of them.
  return text in {} ? `${text}\u0001` : text || null;
}

/**
 * The text of a cell. For a record that is its name, with the account of a person, as two may share a name; for an
 * access review, that of its campaign.
 */
function readable(value: unknown): string {
  if (value === null || value === undefined) return '';
  if (Array.isArray(value)) return value.map(readable).filter(Boolean).join(', ');
  if (typeof value !== 'object') return `${value as string | number}`;
  const { displayName, groupName, name, projectName, value: content } = value as Fields;
  const text = readable(content ?? displayName ?? groupName ?? name ?? projectName);
  const { domain, userId } = value as Fields;
  const account = [domain, userId].map(readable).filter(Boolean).join('/');
  return userId && text !== account ? `${text} (${account})`.trim() : text;
}

/**
 * Makes columns as wide as their longest text or their field's name. A number sets its column back,
 * so that one long text among numbers doesn't stretch it.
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

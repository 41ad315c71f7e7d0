import {
  APPLICATION_IDS,
  compareCells,
  LegacyDataType,
  type ReportCell,
  type ReportColumn,
  type ReportTable,
} from '../api/reports/legacy-report';
import { toMediumMoment, toPrintedText } from '../formats/dates';
import type { PdfBlock, PdfContent, PdfMargin } from './pdf-document';
import { headerCell, wholeRows } from './pdf-table';

const { DATE, TEXT } = LegacyDataType;
const CELL_MARGIN: PdfMargin = [12, 24, 12, 24];
/**
 * No horizontal margin, because five-digit row numbers need the full width of their narrow column.
 */
const NUMBER_MARGIN: PdfMargin = [0, 24, 0, 24];

const rowNumberColumn: ReportColumn = {
  localizedName: '#',
  symbolicName: null,
  dataTypeName: 'System.Int32',
  locale: null,
};

/**
 * Prepares a table for export. Sorts the rows by the first column (dates: newest first), adds row
 * numbers, and removes columns with internal IDs.
 */
export function prepareTable({ columns, rowData }: ReportTable): ReportTable {
  const direction = columns[0]?.dataTypeName === DATE ? -1 : 1;
  const sorted = (rowData ?? []).toSorted(
    (one, other) => direction * compareCells(one[0], other[0]),
  );
  const isShown = [rowNumberColumn, ...columns].map(
    ({ symbolicName }) => !APPLICATION_IDS.includes(symbolicName ?? ''),
  );
  const shown = <Cell>(cells: Cell[]) => cells.filter((_, at) => isShown[at]);
  return {
    columns: shown([rowNumberColumn, ...columns]),
    rowData: sorted.map((row, at) => shown([at + 1, ...row])),
  };
}

/** Returns the table for the PDF document. Expects the result of `prepareTable`. */
export function getReportObject({ columns, rowData }: ReportTable, reportName: string): PdfBlock {
  const titles = columns.map(({ localizedName }) =>
    headerCell(localizedName.split(' ').join('\n')),
  );
  const body = rowData.map((row) =>
    columns.map((column, at): PdfContent => ({
      text: textOf(row[at], column.dataTypeName),
      margin: column === rowNumberColumn ? NUMBER_MARGIN : CELL_MARGIN,
    })),
  );
  const share = 97 / (columns.length - 1);
  // Set all widths. Otherwise, the PDF library makes a column as wide as its longest word, even
  // wider than the page.
  const widths = getCustomColumns(columns, reportName, share) ?? equalShares(columns, share);
  return {
    table: { widths, ...wholeRows, body: [titles, ...body] },
    layout: 'lined',
  };
}

/**
 * Returns the column widths. If the report is listed in `reportWidths`, returns its widths for this
 * number of columns, or undefined if there are none. For other reports, returns equal widths.
 */
export function getCustomColumns(columns: ReportColumn[], reportName: string, share: number) {
  const own = Object.entries(reportWidths).find(([name]) => reportName.includes(name));
  return own ? own[1][columns.length]?.map((width) => `${width}%`) : equalShares(columns, share);
}

function equalShares(columns: ReportColumn[], share: number) {
  return columns.map(({ localizedName }) =>
    localizedName === '#' ? '3%' : `${share.toFixed(1)}%`,
  );
}

/** Column widths in percent, by report and number of columns. */
const reportWidths: Record<string, Partial<Record<number, number[]>>> = {
  'Access Governance': {
    16: [3, 8, 7, 7, 7, 7, 5, 6, 13, 5, 5, 6, 5, 7, 4, 5],
    15: [3, 10, 8, 8, 5, 8, 6, 7, 7, 5, 6, 7, 6, 10, 4],
  },
  Campaigns: {
    12: [3, 15, 6, 11, 11, 11, 11, 8, 6, 6, 6, 6],
    14: [3, 14, 10, 10, 10, 5, 7, 5, 6, 6, 6, 6, 6, 6],
  },
};

function textOf(cell: ReportCell | undefined, type: string) {
  if (!cell) return String(cell ?? '');
  if (type === DATE) return dateLines(cell as string);
  return type === TEXT ? plainText(String(cell)) : String(cell);
}

function dateLines(value: string) {
  const date = new Date(value);
  return Number.isNaN(date.getTime())
    ? value
    : toPrintedText(
        `${date.toLocaleDateString()}\n${date.toLocaleTimeString()}`,
        toMediumMoment(value),
      );
}

/** Converts the HTML in some texts: `<br/>` becomes a line break, and a link becomes its text. */
function plainText(text: string) {
  if (text.includes('<br/>')) return text.replaceAll('<br/>', '\n');
  return text.includes('</a>') ? (/>([^<]*)</.exec(text)?.[1] ?? text) : text;
}

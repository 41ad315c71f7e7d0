import {
  joinApplications,
  type ReportData,
  type ReportDataRequest,
} from '../api/reports/legacy-report';
import type { PdfContent, PdfDocument } from './pdf-document';
import { toSmallJpegs } from './portraits';
import { getDocumentDefinition } from './report-document';
import { prepareTable } from './report-table';
import { toWorksheets, type ExportSheet } from './workbook';

/**
 * Message from the page. Before a file is written, the page sends the rows of its long lists in
 * several messages. The last message says which file to write from these lists.
 */
export type Order =
  | { list: number; rows: unknown[] }
  /**
   * Writes a PDF. List 0 contains the pictures of users. List n contains the rows of the table at
   * `pdf.content[tables[n - 1]]`.
   */
  | { pdf: PdfDocument; tables: number[] }
  /** Writes a workbook. List n contains the rows of `sheets[n]`. */
  | { sheets: ExportSheet[]; arrayMode: boolean }
  /**
   * Writes a complete report, in the form in which the server has sent it. If `pictures` is set,
   * the file is a PDF. Otherwise, it's a workbook.
   */
  | {
      report: ReportData | ArrayBuffer;
      request: ReportDataRequest;
      pictures?: Record<string, string>;
    };

const lists: unknown[][] = [];

addEventListener('message', ({ data }: MessageEvent<Order>) => {
  if ('rows' in data) (lists[data.list] ??= []).push(...data.rows);
  else void write(data).then((file) => postMessage(file), reportError);
});

function write(order: Exclude<Order, { rows: unknown[] }>) {
  if ('report' in order) return writeReport(order);
  if ('pdf' in order) return writeDocument(order);
  const sheets = order.sheets.map(({ wb }, at) => ({ wb, values: (lists[at] ?? []) as object[] }));
  return writeWorkbook(sheets, order.arrayMode);
}

async function writeReport({ report, request, pictures }: Extract<Order, { report: unknown }>) {
  const data = report instanceof ArrayBuffer ? await read(report) : report;
  if (pictures) return writePdf(getDocumentDefinition(data, request, pictures));
  const { columns, rowData } = prepareTable(data.tables[0]);
  const titles = columns.map(({ localizedName }) => localizedName);
  return writeWorkbook([{ wb: 'Report', values: [titles, ...rowData] }], true);
}

async function read(json: ArrayBuffer) {
  return joinApplications((await new Response(json).json()) as ReportData);
}

async function writeDocument({ pdf, tables }: Extract<Order, { pdf: unknown }>) {
  const [people = [], ...bodies] = lists;
  const portraits = await toSmallJpegs(people as [string, string][], pdf.images?.['neutral'] ?? '');
  pdf.images = { ...pdf.images, ...portraits };
  for (const [list, at] of tables.entries()) {
    pdf.content[at].table!.body = (bodies[list] ?? []) as PdfContent[][];
  }
  return writePdf(pdf);
}

async function writePdf(document: PdfDocument) {
  const pdf = await import('./pdf');
  return pdf.renderPdf(document);
}

async function writeWorkbook(sheets: ExportSheet[], arrayMode: boolean) {
  const { default: writeXlsxFile } = await import('write-excel-file/universal');
  return writeXlsxFile(toWorksheets(sheets, arrayMode)).toBlob();
}

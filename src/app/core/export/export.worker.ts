import type { PdfContent, PdfDocument } from './pdf-document';
import { printable } from './portraits';
import { toWorksheets, type ExportSheet } from './workbook';

/** Long lists come in portions, ahead of what they belong to. */
export type Order =
  | { list: number; rows: unknown[] }
  /** First the list of people's pictures. Each other one is the body of the table in this place of the content. */
  | { pdf: PdfDocument; tables: number[] }
  /** Each list has the values of one sheet. */
  | { sheets: ExportSheet[]; arrayMode: boolean };

const lists: unknown[][] = [];

addEventListener('message', ({ data }: MessageEvent<Order>) => {
  if ('rows' in data) (lists[data.list] ??= []).push(...data.rows);
  else void write(data).then((file) => postMessage(file), reportError);
});

async function write(order: Exclude<Order, { rows: unknown[] }>) {
  if ('pdf' in order) {
    const { pdf, tables } = order;
    const [people = [], ...bodies] = lists;
    const portraits = await printable(people as [string, string][], pdf.images?.['neutral'] ?? '');
    pdf.images = { ...pdf.images, ...portraits };
    for (const [list, at] of tables.entries()) {
      pdf.content[at].table!.body = (bodies[list] ?? []) as PdfContent[][];
    }
    const { writePdf } = await import('./pdf');
    return writePdf(pdf);
  }
  const sheets = order.sheets.map(({ wb }, at) => ({ wb, values: (lists[at] ?? []) as object[] }));
  const { default: writeXlsxFile } = await import('write-excel-file/universal');
  return writeXlsxFile(toWorksheets(sheets, order.arrayMode)).toBlob();
}

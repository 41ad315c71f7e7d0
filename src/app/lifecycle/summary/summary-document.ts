/*
 * Builds the PDF description of a rehire or transfer summary: a title above a table with one row
 * for each record. The calling service supplies the texts that differ, and the layout is shared.
 */
import type { PdfDocument } from '../../core/export/pdf-document';
import {
  documentStyles,
  headerPictures,
  pageHeader,
  pdfTable,
  type PdfColumn,
} from '../../core/export/pdf-table';
import { pagePictures } from '../../core/export/pictures';

/** Exported data of a rehire or transfer. The keys are the column headings of the spreadsheet. */
export type SummaryExportRecord = Record<
  'targetDomain' | 'targetId' | 'mainDate' | 'secDate' | 'ou' | 'justification' | 'role',
  string
>;

/** Texts that differ between the documents for a rehire and a transfer. */
interface SummaryTexts {
  title: string;
  start: string;
  end: string;
  /**
   * Column heading and the record field that fills it, for example ['Role', 'role'] for a
   * transfer.
   */
  destination: [title: string, field: 'ou' | 'role'];
  info: PdfDocument['info'];
}

export async function summaryDocument(
  records: SummaryExportRecord[],
  { title, start, end, destination: [destination, field], info }: SummaryTexts,
): Promise<PdfDocument> {
  // Pairs of heading and cell function, in display order. An empty start date is printed as "Now",
  // and an empty end date as "Never".
  const cells: [string, (record: SummaryExportRecord) => string][] = [
    ['Domain', ({ targetDomain }) => targetDomain],
    ['UserId', ({ targetId }) => targetId],
    [start, ({ mainDate }) => mainDate || 'Now'],
    [end, ({ secDate }) => secDate || 'Never'],
    [destination, (record) => record[field]],
    ['Justication', ({ justification }) => justification],
  ];
  // The widths add up to the full table: 4% for the row number plus six times 16%. Adding or
  // removing a cell means changing them. Row numbers start at 1.
  const columns: PdfColumn<SummaryExportRecord>[] = [
    { title: '#', width: '4%', alignment: 'center', cell: (_, at) => at + 1 },
    ...cells.map(([title, cell]) => ({ title, width: '16%', cell })),
  ];
  return {
    pageSize: 'A2',
    pageOrientation: 'landscape',
    pageMargins: [40, 120, 40, 60],
    header: pageHeader(
      { width: 600, height: 60, margin: [40, 10, 0, 80] },
      { fit: [450, 60], margin: [0, 10, 20, 80] },
      [0, 0, 0, 50],
    ),
    content: [
      { text: title, bold: true, fontSize: 24, alignment: 'center', margin: [0, 0, 0, 20] },
      await pdfTable(records, columns, [0, 10, 0, 10]),
    ],
    images: await pagePictures(headerPictures('lm-header.png')),
    styles: documentStyles,
    info,
  };
}

import { mapInSteps } from './yield-to-browser';
import type { PdfBlock, PdfContent, PdfMargin, PdfStyle } from './pdf-document';

export interface PdfColumn<Row> {
  title: string;
  width: string;
  alignment?: 'center';
  /** Anything but plain text brings its own margins. */
  cell: (row: Row, at: number) => PdfContent | boolean | null | undefined;
}

/** The styles that tables and headings name. */
export const documentStyles: Record<string, PdfStyle> = {
  header: { fontSize: 18, bold: true, decoration: 'underline', margin: [0, 20, 0, 10] },
  name: { fontSize: 16, bold: true },
  tableHeader: { bold: true },
};

/** The titles are repeated on every page. Rows stay whole, unless one is higher than a page. */
export const wholeRows = { headerRows: 1, keepWithHeaderRows: 1, dontBreakRows: true };

/** White on blue above rows that stay whole. There may be thousands. */
export async function pdfTable<Row>(
  rows: readonly Row[],
  columns: readonly PdfColumn<Row>[],
  margin: PdfMargin,
): Promise<PdfBlock> {
  const titles = columns.map(({ title, alignment }) => headerCell(title, alignment));
  // Row numbers need all of their narrow column.
  const centred: PdfMargin = [0, margin[1], 0, margin[3]];
  const cells = await mapInSteps(rows, (row, at) =>
    columns.map(({ cell, alignment }): PdfContent => {
      const content = cell(row, at) ?? '';
      if (typeof content === 'object') return content;
      return { text: String(content), margin: alignment ? centred : margin, alignment };
    }),
  );
  const widths = columns.map(({ width }) => width);
  return { table: { widths, ...wholeRows, body: [titles, ...cells] } };
}

/** A cell with a picture and a name beside it. */
export function pictureCell(
  picture: PdfBlock & { width: number },
  name: PdfBlock,
  margin: PdfMargin,
): PdfBlock {
  const [left, top, , bottom] = name.margin ?? [0, 0, 0, 0];
  // A column that takes "the rest" grows with its longest word, out of the cell. One of a set width breaks it.
  const beside: PdfBlock = { ...name, width: '100%', margin: [left, top, picture.width, bottom] };
  return { columns: [picture, beside], margin };
}

/** "Label: value", with nothing for a value that isn't there. */
export function withLabel(label: string, value: string | number | boolean | null | undefined) {
  return `${label}: ${value ?? ''}`;
}

export function headerCell(text: string, alignment?: 'center'): PdfBlock {
  return { text, alignment, style: 'tableHeader', fillColor: '#4F81BD', color: 'white' };
}

/** The application's mark on the left of every page, the module's picture on the right. */
export function pageHeader(logo: PdfBlock, picture: PdfBlock, margin?: PdfMargin): PdfBlock {
  return {
    columns: [
      { image: 'logo', ...logo },
      { image: 'header', alignment: 'right', ...picture },
    ],
    margin,
  };
}

/** What `pageHeader` shows. The module's picture is a file among the reports' pictures. */
export const headerPictures = (picture: string) => ({
  logo: 'assets/images/svg/reports/reports-logo.png',
  header: `assets/images/svg/reports/${picture}`,
});

import { mapInSteps } from './yield-to-browser';
import type { PdfBlock, PdfContent, PdfMargin, PdfStyle } from './pdf-document';

export interface PdfColumn<Row> {
  title: string;
  /** Percentage of the page width. If the sum exceeds 100%, all columns shrink. */
  width: string;
  alignment?: 'center';
  /** Returns the content of a cell. Content that isn't plain text must define its own margins. */
  cell: (row: Row, at: number) => PdfContent | boolean | null | undefined;
}

export const documentStyles: Record<string, PdfStyle> = {
  header: { fontSize: 18, bold: true, decoration: 'underline', margin: [0, 20, 0, 10] },
  name: { fontSize: 16, bold: true },
  tableHeader: { bold: true },
};

/**
 * Repeats the column titles on every page, and keeps each row on one page unless the row is taller
 * than a page.
 */
export const wholeRows = { headerRows: 1, keepWithHeaderRows: 1, dontBreakRows: true };

/**
 * Returns a table with white column titles on a blue background. Works in steps, because there may
 * be thousands of rows.
 */
export async function pdfTable<Row>(
  rows: readonly Row[],
  columns: readonly PdfColumn<Row>[],
  margin: PdfMargin,
): Promise<PdfBlock> {
  const titles = columns.map(({ title, alignment }) => headerCell(title, alignment));
  // Omit the horizontal margins of centered columns. They contain row numbers, which need the full
  // width of their narrow column.
  const centeredMargin: PdfMargin = [0, margin[1], 0, margin[3]];
  const cells = await mapInSteps(rows, (row, at) =>
    columns.map(({ cell, alignment }): PdfContent => {
      const content = cell(row, at) ?? '';
      if (typeof content === 'object') return content;
      return { text: String(content), margin: alignment ? centeredMargin : margin, alignment };
    }),
  );
  const total = columns.reduce((sum, { width }) => sum + parseFloat(width), 0);
  const widths = columns.map(({ width }) =>
    total > 100 ? `${(100 * parseFloat(width)) / total}%` : width,
  );
  return { table: { widths, ...wholeRows, body: [titles, ...cells] } };
}

/** Returns a cell that contains a picture with a name next to it. */
export function pictureCell(
  picture: PdfBlock & { width: number },
  name: PdfBlock,
  margin: PdfMargin,
): PdfBlock {
  const [left, top, , bottom] = name.margin ?? [0, 0, 0, 0];
  // Set a width, so that a long word is broken. Otherwise, the column would become as wide as its
  // longest word, even wider than the cell.
  const nameBlock: PdfBlock = {
    ...name,
    width: '100%',
    margin: [left, top, picture.width, bottom],
  };
  return { columns: [picture, nameBlock], margin };
}

export function withLabel(label: string, value: string | number | boolean | null | undefined) {
  return `${label}: ${value ?? ''}`;
}

export function headerCell(text: string, alignment?: 'center'): PdfBlock {
  return { text, alignment, style: 'tableHeader', fillColor: '#4F81BD', color: 'white' };
}

/**
 * Returns the header of every page, with the application's logo on the left and the module's
 * picture on the right.
 */
export function pageHeader(logo: PdfBlock, picture: PdfBlock, margin?: PdfMargin): PdfBlock {
  return {
    columns: [
      { image: 'logo', ...logo },
      { image: 'header', alignment: 'right', ...picture },
    ],
    margin,
  };
}

/** Returns the pictures for `pageHeader`. `picture` is the file name of the module's picture. */
export const headerPictures = (picture: string) => ({
  logo: 'assets/images/svg/reports/reports-logo.png',
  header: `assets/images/svg/reports/${picture}`,
});

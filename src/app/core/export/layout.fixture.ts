import { renderPdf } from './pdf';
import type { PdfBlock, PdfDocument } from './pdf-document';

interface Written {
  /** Start positions of the lines of a text. */
  positions: { left: number }[];
}

/**
 * Lays out a document with the real PDF library, which adds the position to each text. Returns a
 * function that reads the left edge of each line from a text.
 */
export async function layOut(document: PdfDocument) {
  await renderPdf(document);
  return (text: unknown) => (text as PdfBlock & Written).positions.map(({ left }) => left);
}

export const DOT =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==';

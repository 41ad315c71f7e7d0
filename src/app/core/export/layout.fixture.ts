import { renderPdf } from './pdf';
import type { PdfBlock, PdfDocument } from './pdf-document';

interface Written {
  /** Start positions of the lines in a text block. */
  positions: { left: number }[];
}

/**
 * Renders a document with the PDF library, which adds the positions of the lines to each text
 * block. Returns a function that returns the left edges of a block's lines.
 */
export async function layOut(document: PdfDocument) {
  await renderPdf(document);
  return (text: unknown) => (text as PdfBlock & Written).positions.map(({ left }) => left);
}

export const DOT =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==';

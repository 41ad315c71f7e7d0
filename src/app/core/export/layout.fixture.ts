import { renderPdf } from './pdf';
import type { PdfBlock, PdfDocument } from './pdf-document';

interface Written {
  /** Where each line of a text begins. */
  positions: { left: number }[];
}

/** Lets the real writer lay a document out, which notes in each text where it went. */
export async function layOut(document: PdfDocument) {
  await renderPdf(document);
  return (text: unknown) => (text as PdfBlock & Written).positions.map(({ left }) => left);
}

export const DOT =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==';

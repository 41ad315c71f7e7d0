import type { PdfDocument } from './pdf-document';
import pdfMake from './pdfmake.js';

const shadedWith = (color: string) => ({
  fillColor: (row: number) => (row % 2 ? null : color),
});

pdfMake.addTableLayouts({ shaded: shadedWith('#cccccc'), lined: shadedWith('#f1f1f1') });

export function writePdf({ pageNumbers, ...description }: PdfDocument) {
  const footer =
    pageNumbers &&
    ((page: number, pages: number) => ({ ...pageNumbers, text: `${page} of ${pages}` }));
  return pdfMake.createPdf({ ...description, footer }).getBlob();
}

import type { PdfDocument } from './pdf-document';
import pdfMake from './pdfmake.js';

const shadedWith = (color: string) => ({
  fillColor: (row: number) => (row % 2 ? null : color),
});

pdfMake.addTableLayouts({ shaded: shadedWith('#cccccc'), lined: shadedWith('#f1f1f1') });

export function renderPdf({ pageNumbers, ...description }: PdfDocument) {
  const footer =
    pageNumbers &&
    ((page: number, pages: number) => ({ ...pageNumbers, text: `${page} of ${pages}` }));
  const hasHeadings = description.content.some(({ headlineLevel }) => headlineLevel);
  const pageBreakBefore = hasHeadings ? isLastOnPage : undefined;
  return pdfMake.createPdf({ ...description, footer, pageBreakBefore }).getBlob();
}

interface HeadingContext {
  getFollowingNodesOnPage(): unknown[];
}

/**
 * Returns whether a heading is the last element on its page. In this case, the heading moves to the
 * next page, where its table starts.
 */
function isLastOnPage({ headlineLevel }: { headlineLevel?: number }, context: HeadingContext) {
  return !!headlineLevel && !context.getFollowingNodesOnPage().length;
}

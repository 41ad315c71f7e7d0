/*
 * Builds the definition of the history PDF: a centred title above one table with a row for each
 * decision. The decisions are printed as passed, so the caller filters them first. Table cells
 * refer to pictures by key, which is why `people` goes both to the table and into the document.
 */
import type { PdfBlock, PdfDocument, PdfMargin } from '../../core/export/pdf-document';
import {
  documentStyles,
  headerPictures,
  pageHeader,
  pdfTable,
  pictureCell,
  type PdfColumn,
} from '../../core/export/pdf-table';
import { pagePictures } from '../../core/export/pictures';
import { personKey } from '../../core/session/access-token';
import type { Pictures } from '../../shared/requests/exports/list-document';
import type { PastDecision } from './past-decision';

/**
 * Goes to `pdfTable` and also into the cells built as blocks below, so that both get the same
 * margin.
 */
const CELL: PdfMargin = [10, 20, 0, 20];

/** Returns the PDF of the past decisions. `people` contains pictures of the users who decided. */
export async function getDocumentDefinition(
  decisions: readonly PastDecision[],
  people: Pictures,
): Promise<PdfDocument> {
  return {
    pageSize: 'A2',
    pageOrientation: 'landscape',
    pageMargins: [40, 100, 40, 60],
    header: pageHeader({ width: 600, height: 60 }, { fit: [450, 60] }, [40, 10, 40, 10]),
    content: [
      {
        text: 'AG Attestation history',
        bold: true,
        fontSize: 22,
        alignment: 'center',
        margin: [0, 0, 0, 20],
      },
      await getHistoryObject(decisions, people),
    ],
    images: await pagePictures(headerPictures('ag-header.png')),
    people,
    styles: documentStyles,
    info: {
      title: 'Campaign History',
      subject: 'Campaign History - Export',
      keywords: 'List of Decisions - Quillon',
    },
  };
}

export function getHistoryObject(decisions: readonly PastDecision[], people: Pictures) {
  // Each entry pairs a column title with the function that makes its cell. Their order is the
  // order of the columns.
  const cells: [string, PdfColumn<PastDecision>['cell']][] = [
    ['Project Name', ({ campaign }) => ({ text: campaign, fontSize: 12, margin: CELL })],
    ['Requestor Name', (decision) => deciderCell(decision, people)],
    ['Decision Type', ({ word }) => word],
    ['Decision Date', ({ exportTexts }) => exportTexts.date],
    ['Is Sensitive', ({ exportTexts }) => exportTexts.isSensitive],
    ['Justification', ({ exportTexts }) => exportTexts.justification],
  ];
  // Six columns of 16.6% take up 99.6% of the width, so another column needs a smaller share for
  // each.
  const columns = cells.map(([title, cell]) => ({ title, width: '16.6%', cell }));
  return pdfTable(decisions, columns, CELL);
}

/**
 * Uses the name from `exportTexts`, such as "Paul (Audit)". Without a picture under the person's
 * key, the cell is just the name, so that it doesn't refer to an image that the document lacks.
 */
function deciderCell({ decider, exportTexts }: PastDecision, people: Pictures): PdfBlock {
  const image = personKey(decider.domain, decider.userId);
  const name: PdfBlock = { text: exportTexts.name, margin: CELL };
  const picture = { image, width: 40, margin: [0, 10, 0, 10] as PdfMargin };
  return people[image] ? pictureCell(picture, name, [10, 0, 0, 0]) : name;
}

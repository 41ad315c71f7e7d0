/*
 * Builds the definition of a printable table of groups, with one row per group. The column list
 * pairs each title with a function that turns a group into a cell, and `pdfTable` combines these
 * columns with the groups. The pictures are loaded separately, after the table is finished.
 */
import type { ManagedGroup } from '../../core/api/groups/group-record';
import type { PdfDocument, PdfMargin } from '../../core/export/pdf-document';
import {
  documentStyles,
  pageHeader,
  pdfTable,
  pictureCell,
  type PdfColumn,
} from '../../core/export/pdf-table';
import { toPrintedDate } from '../../core/formats/dates';
import { groupPictures } from '../../shared/groups/group-pictures';

const margin: PdfMargin = [10, 20, 0, 20];

/**
 * The order here is the order of the columns. Each takes 16% of the width, so the six fill 96% and
 * the number column the remaining 4%. Another entry would need new widths.
 */
const cells: [title: string, cell: PdfColumn<ManagedGroup>['cell']][] = [
  ['Name', ({ name }) => ({ text: name, fontSize: 12, margin })],
  ['Description', ({ description }) => description],
  [
    'Group Type',
    ({ image, groupTypeFriendlyName: text = '' }) =>
      image
        ? pictureCell({ image, width: 40 }, { text, margin: [8, 8, 0, 0] }, [10, 12, 0, 12])
        : text,
  ],
  ['Domain', ({ domain }) => domain],
  ['Created', ({ createdDate }) => toPrintedDate(createdDate)],
  ['Expires', ({ expirationDateTime }) => toPrintedDate(expirationDateTime)],
];

/** Returns a PDF document with a table of the groups. There must be at least one group. */
export async function groupsDocument(groups: readonly ManagedGroup[]): Promise<PdfDocument> {
  const columns: PdfColumn<ManagedGroup>[] = [
    { title: '#', width: '4%', alignment: 'center', cell: (_, at) => at + 1 },
    ...cells.map(([title, cell]) => ({ title, width: '16%', cell })),
  ];
  // The title reads `groups[0]`, so an empty array rejects the promise. A first group without a
  // domain gives "_GROUPS".
  return {
    pageSize: 'A3',
    pageOrientation: 'landscape',
    pageMargins: [40, 100, 40, 60],
    header: pageHeader({ width: 400, height: 40 }, { fit: [300, 40] }, [40, 10, 40, 10]),
    content: [
      { text: 'Groups', bold: true, fontSize: 22, alignment: 'center', margin: [0, 0, 0, 20] },
      await pdfTable(groups, columns, margin),
    ],
    images: await groupPictures(groups),
    styles: documentStyles,
    info: {
      title: `${groups[0].domain ?? ''}_GROUPS`,
      subject: 'Group Self Service',
      keywords: 'List of Groups - Quillon',
    },
  };
}

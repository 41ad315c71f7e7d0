import type { RequestForm } from '../../../core/api/approver/request-details';
import type { FulfilmentRequest } from '../../../core/api/approver/request-record';
import type { PdfBlock, PdfDocument, PdfMargin } from '../../../core/export/pdf-document';
import {
  documentStyles,
  headerPictures,
  withLabel,
  pageHeader,
} from '../../../core/export/pdf-table';
import { pagePictures } from '../../../core/export/pictures';
import { isNeverDate, toPrintedDate } from '../../../core/formats/dates';
import { plainText } from '../../../core/formats/plain-text';
import { getFormDataObject } from './request-tables';

export interface ResourceData {
  topLevelResource: string;
  resourceName: string;
}

interface RecordOnPaper {
  name: string;
  /** Icon of the request type: a file name under assets/images/svg/main-menu/. */
  typeImage: string;
  /** Image at the right of the page header: a file name under assets/images/svg/reports/. */
  headerImage: string;
  /** Lines next to the icon of the request type. */
  summary: PdfBlock['stack'];
  content: PdfBlock[];
  people: Record<string, string>;
  subject?: string;
  keywords?: string;
}

/** Returns a PDF of a single request, work item or assignment. */
export async function recordDocument(record: RecordOnPaper): Promise<PdfDocument> {
  const { name, typeImage, headerImage, summary, content, people } = record;
  const { subject = 'Approve Request', keywords = 'Approve Request - Quillon' } = record;
  const type = `assets/images/svg/main-menu/${typeImage}`;
  return {
    pageSize: 'A3',
    pageOrientation: 'landscape',
    pageMargins: [40, 100, 40, 60],
    header: pageHeader({ width: 400, height: 40 }, { fit: [300, 40] }, [40, 10, 40, 10]),
    content: [
      { text: name, bold: true, fontSize: 20, alignment: 'center', margin: [0, 0, 0, 20] },
      nextToPicture('type', 30, summary, [5, 0, 0, 0]),
      ...content,
    ],
    images: await pagePictures({ ...headerPictures(headerImage), type }),
    people,
    styles: documentStyles,
    info: { title: `${name}_APPROVER`, subject, keywords },
  };
}

type Summarized = Pick<
  FulfilmentRequest,
  'justification' | 'submitDate' | 'effectiveDate' | 'accountExpirationDate'
>;

export function datesAndReason(record: Summarized) {
  return [
    `Submit Date: ${toPrintedDate(record.submitDate)}`,
    `Effective (Start) Date: ${isNeverDate(record.effectiveDate) ? 'Now' : toPrintedDate(record.effectiveDate)}`,
    `Expiration (End) Date: ${toPrintedDate(record.accountExpirationDate)}`,
    withLabel('Reason', record.justification),
  ];
}

export function descriptionAndResource(
  description: string | undefined,
  resource: ResourceData | undefined,
) {
  return [
    ...(description ? [withLabel('Description', plainText(description))] : []),
    ...(resource
      ? [
          withLabel('Top Level Resource', resource.topLevelResource),
          withLabel('Resource Name', resource.resourceName),
        ]
      : []),
  ];
}

/**
 * Returns a heading and a table, or nothing if there are no rows. If `rows` is undefined, a message
 * says that the user has no permission to read them.
 */
export async function section<Row>(
  text: string,
  rows: readonly Row[] | undefined,
  table: (rows: readonly Row[]) => Promise<PdfBlock>,
): Promise<PdfBlock[]> {
  const heading = { text, style: 'header', headlineLevel: 1 };
  if (!rows) return [heading, { text: "You don't have permission to view this." }];
  return rows.length ? [heading, await table(rows)] : [];
}

export function formSection(formData: RequestForm | undefined) {
  return section('Form Data', formData?.Form ? [formData] : [], ([form]) =>
    getFormDataObject(form),
  );
}

export function nextToPicture(
  image: string,
  width: number,
  stack: PdfBlock['stack'],
  margin: PdfMargin,
): PdfBlock {
  return {
    columns: [
      { image, width, margin: [-15, 8, -15, 8] },
      { stack, margin: [0, 8, 0, 0] },
    ],
    margin,
  };
}

/** Returns the file name for exports of a single record, without the extension. */
export function recordFileName(name: string) {
  return `${name.replace(' ', '_')}_approver`;
}

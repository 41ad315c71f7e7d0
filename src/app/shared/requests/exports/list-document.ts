import type { RequestUser } from '../../../core/api/approver/request-record';
import type { PdfBlock, PdfContent, PdfDocument } from '../../../core/export/pdf-document';
import {
  documentStyles,
  headerPictures,
  pageHeader,
  pictureCell,
} from '../../../core/export/pdf-table';
import { pagePictures } from '../../../core/export/pictures';
import { personKey } from '../../../core/session/access-token';

/** Data URLs of the users' pictures, by `personKey`. */
export type Pictures = Readonly<Record<string, string>>;

/**
 * Returns a PDF with a list of requests on large pages. `modulePicture` is a file name under
 * assets/images/svg/reports/.
 */
export async function listDocument(
  title: string,
  modulePicture: string,
  table: PdfBlock,
  people: Record<string, string>,
): Promise<PdfDocument> {
  return {
    pageSize: 'A1',
    pageOrientation: 'landscape',
    pageMargins: [40, 120, 40, 40],
    header: pageHeader(
      { width: 800, height: 80, margin: [40, 10, 0, 80] },
      { fit: [600, 80], margin: [0, 10, 20, 80] },
      [0, 0, 0, 50],
    ),
    content: [{ text: title, alignment: 'center', fontSize: 42, margin: [0, 0, 0, 20] }, table],
    images: await pagePictures(headerPictures(modulePicture)),
    people,
    styles: documentStyles,
    defaultStyle: { fontSize: 16 },
  };
}

/** Returns the user's name, next to their picture if they have one. */
export function fullName(
  user: RequestUser | undefined,
  pictures: Pictures,
): PdfContent | undefined {
  const image = personKey(user?.domain, user?.userId);
  if (!user || !pictures[image]) return user?.displayName;
  const name: PdfBlock = { text: user.displayName ?? '', fontSize: 18, margin: [8, 8, 0, 0] };
  return pictureCell({ image, width: 40 }, name, [5, 12, 0, 12]);
}

/*
 * Turns a managed group, its people and its nested groups into the input for one export. The
 * service passes a function that builds the PDF document, along with worksheets that are filled
 * for one mode only, and the export service receives both. Building the PDF starts with the
 * pictures, because later blocks refer to them by key: a fact line names its icon and the people
 * tables look up photos by member key. Small helpers then lay out the facts about the group as
 * rows of icon and text.
 */
import { inject, Service } from '@angular/core';
import type { ManagedGroup } from '../../../core/api/groups/group-record';
import type { UserRow } from '../../../core/api/users/user-record';
import { ExportService, type ExportMode } from '../../../core/export/export.service';
import type { PdfBlock, PdfDocument } from '../../../core/export/pdf-document';
import { documentStyles, withLabel, pageHeader } from '../../../core/export/pdf-table';
import { pictureUrl } from '../../../core/formats/data-url';
import {
  isNeverDate,
  toMediumDate,
  toPrintedDate,
  toPrintedText,
} from '../../../core/formats/dates';
import {
  getMembershipsObject,
  getMembersObject,
  memberKey,
} from '../../requests/exports/request-tables';
import { groupPictures } from '../group-pictures';
import { workbookRow } from '../workbook-row';

const marks = {
  group: 'assets/images/svg/main-menu/certify-group.svg',
  domain: 'assets/images/svg/group-self-service/domain.svg',
  info: 'assets/images/svg/group-self-service/info2.svg',
  clock: 'assets/images/svg/user-management/clock.png',
  email: 'assets/images/svg/group-self-service/email.svg',
};

/** Exports a group with its owners, members and nested groups as a PDF or a spreadsheet. */
@Service()
export class GssExportService {
  private readonly exportService = inject(ExportService);

  handleAction(
    mode: ExportMode,
    group: ManagedGroup,
    members: UserRow[],
    owners: UserRow[],
    memberships: ManagedGroup[],
  ) {
    // The keys become the worksheet names, in this order. The single group is wrapped in an array
    // so that it passes through the same row conversion as the lists.
    const lists = { Group: [group], Members: members, Owners: owners, Memberships: memberships };
    // Modes other than "report" get an empty array of sheets. `image` comes after the spread so
    // that it replaces any picture value from `workbookRow`.
    const sheets = Object.entries(mode === 'report' ? lists : {}).map(([wb, records]) => ({
      wb,
      values: records.map((record) => ({ ...workbookRow(record), image: '' })),
    }));
    // The document is passed as a function, so no pictures load and no tables are built until the
    // export service calls it.
    return this.exportService.handleExportContext(
      mode,
      () => groupDocument(group, members, owners, memberships),
      group.name.replace(' ', '_'),
      sheets,
    );
  }
}

export async function groupDocument(
  group: ManagedGroup,
  members: UserRow[],
  owners: UserRow[],
  memberships: ManagedGroup[],
): Promise<PdfDocument> {
  const images = await groupPictures([group, ...memberships], marks);
  const people: Record<string, string> = {};
  // Members come after owners under the same key. For a person in both lists, the member's picture
  // wins, but a member record without one leaves the owner's picture in place.
  for (const person of [...owners, ...members]) {
    const picture = pictureUrl(person.image);
    if (picture) people[memberKey(person)] = picture;
  }
  const heading = (text: string) => ({ text, style: 'header', headlineLevel: 1 });
  // The Owners and Members headings appear even if those lists are empty, whereas the memberships
  // section is left out entirely. The `header` style keeps its other shared settings and changes
  // just the font size.
  return {
    pageSize: 'A2',
    pageOrientation: 'landscape',
    pageMargins: [40, 100, 40, 60],
    header: pageHeader(
      { width: 400, height: 40, margin: [40, 10, 0, 80] },
      { fit: [300, 40], margin: [0, 10, 20, 80] },
      [0, 0, 0, 50],
    ),
    content: [
      { text: group.name, bold: true, fontSize: 22, alignment: 'center' },
      { stack: factsOf(group) },
      heading('Owners'),
      await getMembersObject(owners, people),
      heading('Members'),
      await getMembersObject(members, people),
      ...(memberships.length
        ? [heading('Group Memberships'), await getMembershipsObject(memberships, images)]
        : []),
    ],
    images,
    people,
    styles: { ...documentStyles, header: { ...documentStyles['header'], fontSize: 20 } },
    info: {
      title: `${group.name}_GROUP`,
      subject: 'Group Self Service',
      keywords: 'Group - Quillon',
    },
  };
}

function factsOf(group: ManagedGroup) {
  const { email, expirationDateTime: end } = group;
  const lastDay =
    !end || isNeverDate(end)
      ? 'Never'
      : toPrintedText(new Date(end).toLocaleDateString(), toMediumDate(end));
  return [
    line('group', { text: group.name, style: 'name' }),
    line(group.image, { text: withLabel('Type', group.groupTypeFriendlyName) }),
    line('domain', { text: withLabel('Domain', group.domain) }),
    line('info', { text: withLabel('Description', group.description) }),
    dateLine(`Creation Date: ${toPrintedDate(group.createdDate)}`),
    dateLine(`Expiration Date: ${lastDay}`),
    ...(email
      ? [line('email', { text: `Email: ${email}`, color: 'blue', link: `mailto:${email}` })]
      : []),
  ];
}

/**
 * `image` is a key of the document's `images`: either a name from `marks` or the path of the
 * group's own icon. Without an image, an empty column of the same width keeps the text aligned
 * with the other rows.
 */
function line(image: string | undefined, words: PdfBlock): PdfBlock {
  const picture = image ? { image, width: 30 } : { text: '', width: 30 };
  return {
    columns: [picture, { ...words, fontSize: 14, margin: [5, 6, 0, 6] }],
    margin: [0, 3, 0, 3],
  };
}

/**
 * The clock is narrower than the other icons, so the margins make up for it: 6 + 18 + 10 puts the
 * text at 34, next to 30 + 5 = 35 in `line`.
 */
function dateLine(text: string): PdfBlock {
  return {
    columns: [
      { image: 'clock', width: 18 },
      { text, fontSize: 14, margin: [10, 3, 0, 3] },
    ],
    margin: [6, 3, 0, 3],
  };
}

import type { PdfBlock, PdfDocument } from '../../core/export/pdf-document';
import { documentStyles, headerPictures } from '../../core/export/pdf-table';
import { NEUTRAL_PICTURE, pagePictures } from '../../core/export/pictures';
import { createDuplicateCheck } from '../../core/formats/duplicate-check';
import { accountOf } from '../../shared/people/person-name';
import {
  profilePicture,
  profileFields,
  profileText,
  type ProfileData,
} from '../../shared/people/profile-fields';

/** Returns a user's profile as a PDF document, including fields that the page hides. */
export async function profileDocument(profile: ProfileData): Promise<PdfDocument> {
  const { logo } = headerPictures('');
  const person = profilePicture(profile) || NEUTRAL_PICTURE;
  return {
    pageSize: 'A3',
    pageOrientation: 'landscape',
    pageMargins: [40, 100, 40, 60],
    header: {
      columns: [{ image: 'logo', width: 400, height: 40, alignment: 'left' }],
      margin: [40, 10, 40, 10],
    },
    content: profileBlocks(profile),
    images: await pagePictures({ logo, person }),
    styles: documentStyles,
    info: { title: profileText(profile, 'displayName') },
  };
}

/**
 * Returns the profile as a row of a spreadsheet. All values are converted to text, because the
 * export ignores other values when it calculates the column widths.
 */
export function profileRow(profile: ProfileData) {
  // Omit the picture, because a cell can contain only its Base64 text.
  const cellOf = (key: string) => (key === 'picture' ? '' : profileText(profile, key));
  return Object.fromEntries(Object.keys(profile).map((key) => [key, cellOf(key)]));
}

/** Fields that together name the manager or the assistant. The PDF has one line for each person. */
const personKeys = /^org(Manager|Assistant)(Domain|UserId)$/;

export function profileBlocks(profile: ProfileData): PdfBlock[] {
  const text = (key: string) => profileText(profile, key, '\n');
  const line = (label: string, value: string): PdfBlock => ({ text: `${label}: ${value}` });
  const lines = (...fields: [label: string, key: string][]) => {
    const isRepeated = createDuplicateCheck((key: string) => key);
    return fields.flatMap(([label, key]) => (isRepeated(key) ? [] : line(label, text(key))));
  };
  const heading = (title: string, top = 0): PdfBlock => ({
    text: `${title}:`,
    bold: true,
    margin: [0, top, 0, 0],
  });
  const account = (role: string) =>
    accountOf({ domain: text(`org${role}Domain`), userId: text(`org${role}UserId`) });

  const { Organization, Address, Phone } = profileFields;
  return [
    { text: '', bold: true, fontSize: 20, alignment: 'center', margin: [0, 0, 0, 20] },
    {
      margin: [5, 0, 0, 0],
      columns: [
        { image: 'person', width: 100, margin: [-15, 8, -15, 8] },
        {
          width: 200,
          stack: [
            { text: fullName(profile), style: 'name' },
            ...lines(
              // These fields have a different order or label on the page, so they are listed here.
              // `lines` prints each field only once.
              ['First Name', 'firstName'],
              ['Middle Name', 'middleName'],
              ['Last Name', 'lastName'],
              ['Initials', 'initials'],
              ['Display Name', 'displayName'],
              ['Email', 'email'],
              ...profileFields['Personal Info'],
            ),
            { text: ' ' },
            heading('Address', 20),
            ...lines(...Address.filter(([, key]) => key !== 'addPostalCode')),
          ],
        },
        {
          width: 300,
          margin: [105, 20, 0, 0],
          stack: [
            heading('Organization'),
            ...lines(...Organization.filter(([, key]) => !personKeys.test(key))),
            line('Manager', account('Manager')),
            line('Assistant', account('Assistant')),
          ],
        },
        { width: 300, margin: [105, 20, 0, 0], stack: [heading('Phone'), ...lines(...Phone)] },
      ],
    },
    {
      margin: [105, 20, 0, 0],
      stack: [heading('Active Directory'), ...lines(...profileFields['Active Directory'])],
    },
  ];
}

function fullName(profile: ProfileData) {
  const [first, middle, last, initials] = ['firstName', 'middleName', 'lastName', 'initials'].map(
    (key) => profileText(profile, key),
  );
  const names = [first, middle, last].filter((name, at) => !at || name).join(' ');
  return initials ? `${names} (${initials})` : names;
}

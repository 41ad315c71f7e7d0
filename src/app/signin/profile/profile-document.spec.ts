import { expect, it } from 'vitest';
import type { PdfBlock, PdfContent } from '../../core/export/pdf-document';
import { toWorksheets } from '../../core/export/workbook';
import { profileFields } from '../../shared/people/profile-fields';
import { profileBlocks, profileRow } from './profile-document';

function textsOf(content: PdfContent): string[] {
  if (typeof content !== 'object') return [String(content)];
  const { text, columns = [], stack = [] }: PdfBlock = content;
  return [
    ...(text === undefined ? [] : [String(text)]),
    ...[...columns, ...stack].flatMap(textsOf),
  ];
}

const print = (values: Record<string, unknown>) =>
  profileBlocks(
    Object.fromEntries(Object.entries(values).map(([key, value]) => [key, { value }])),
  ).flatMap(textsOf);

it.each([
  [{ firstName: 'Nora', lastName: 'Park' }, 'Nora Park'],
  [
    { firstName: 'Nora', middleName: 'Liv', lastName: 'Park', initials: 'NP' },
    'Nora Liv Park (NP)',
  ],
])('prints the full name for %j: %s', (values, name) => {
  expect(print(values)).toContain(name);
});

it('prints each phone number on its own line, and also fields that the page hides', () => {
  const texts = print({
    phoneOtherBusinessNumbers: ['1', '2', '3'],
    orgManagerDomain: 'HARBOR',
    orgManagerUserId: 'nora.park',
    badgeNumber: 'B-7',
    addPostalCode: '04101',
  });
  expect(texts).toContain('Other Business Phone: 1\n2\n3');
  expect(texts).toContain('Manager: HARBOR/nora.park');
  expect(texts).toContain('Badge Number: B-7');
  expect(texts.join()).not.toContain('04101');
});

it('prints every field of the page once, except the postal code', () => {
  const keys = Object.values(profileFields).flatMap((fields) => fields.map(([, key]) => key));
  const lines = print(Object.fromEntries(keys.map((key) => [key, `<${key}>`]))).filter((text) =>
    text.includes(': '),
  );
  const printed = lines.join().match(/(?<=<)\w+/g)!;
  expect(printed.sort()).toEqual(keys.filter((key) => key !== 'addPostalCode').sort());
});

it('exports columns that are as wide as their content, without the picture', () => {
  const email = 'nora.park@harborline.test';
  const profile = { email: { value: email }, picture: { value: 'AAAA' }, on: { value: false } };
  const [sheet] = toWorksheets([{ wb: 'Profile', values: [profileRow(profile)] }], false);
  expect(sheet.data[1]).toEqual([email, null, 'false']);
  expect(sheet.columns?.[0].width).toBe(email.length);
});

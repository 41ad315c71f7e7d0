/*
 * Holds a PDF and a CSV report as finished files, and writes the PDF by hand from plain text.
 * `pdf` appends five numbered objects to one string, notes where each begins, and ends with a
 * table of these positions, through which a reader finds the objects.
 */
import { state } from '../state.ts';

/** Finished report files by their ID in the download queue. */
export const finishedReports = state(
  () =>
    new Map<number, { type: string; content: string | Uint8Array<ArrayBuffer> }>([
      [
        4101,
        {
          type: 'application/pdf',
          content: pdf('Group owners', [
            'Crane Crew North: Anna Reed, Tina Vale',
            'Night Shift Planning: Anna Reed',
            'Quay Visitors: Olga Park',
            'Tugs and Pilots: Tina Vale',
          ]),
        },
      ],
      [
        4102,
        {
          type: 'text/csv',
          content: [
            'Berth,Person,Access',
            'B1,"Reed, Anna",permanent',
            'B2,"Müller, Zoë",until Friday',
            '',
          ].join('\r\n'),
        },
      ],
    ]),
);

/**
 * Returns a one-page PDF with a title and lines of text. The text can contain only ASCII
 * characters, because positions in the file are counted in bytes.
 */
export function pdf(title: string, lines: string[]) {
  // Parentheses enclose strings in a PDF and the backslash escapes, so all three need a backslash
  // in front.
  const escaped = (text: string) => text.replace(/[\\()]/g, '\\$&');
  const texts = lines.map((line) => `0 -24 Td (${escaped(line)}) Tj`).join('\n');
  // `Td` moves relative to the previous line: the title is at height 770, the first line at 770 -
  // 12 - 24 = 734.
  const page = `BT /F1 20 Tf 60 770 Td (${escaped(title)}) Tj /F1 12 Tf 0 -12 Td\n${texts} ET`;
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${page.length}>>stream\n${page}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ];
  let text = '%PDF-1.4\n';
  const places = objects.map((object, index) => {
    // Must be read before the object is appended. The first position is 9, the length of the
    // header.
    const place = text.length;
    text += `${index + 1} 0 obj\n${object}\nendobj\n`;
    // Each entry must be exactly 20 bytes long, including the space before the line break.
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  // Also counts the free entry 0, so five objects give 6.
  const size = objects.length + 1;
  const table = `xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}`;
  // `text` doesn't contain the table yet, so its length is the position of `xref`.
  return `${text}${table}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${text.length}\n%%EOF\n`;
}

/*
 * Checks how `readRows` sorts the lines of a CSV file into rows and rejected numbers, when it
 * takes the first line for data, and which files it refuses. The files are blobs built in memory,
 * byte by byte where the encoding matters.
 */
import { expect, it } from 'vitest';
import { failureText } from '../http/outcome';
import { readRows, rejectedLinesText } from './read-file';

it('returns the numbers of the lines that it rejects', async () => {
  const lines = [
    'a,b,c',
    'HARBOR; zoë ;x',
    '',
    'HARBOR,ben,with,comma',
    ' ',
    'HARBOR,cora,with;semicolon',
    'a;b,c',
    ', ,',
    ';;',
    '',
  ];
  expect(await readRows(new Blob([lines.join('\r\n')]))).toEqual({
    rows: [
      ['HARBOR', 'zoë', 'x'],
      ['HARBOR', 'cora', 'with;semicolon'],
    ],
    lines: [2, 6],
    rejectedLines: [4, 5, 7],
    lastColumnName: 'c',
  });
});

// "docks,ben,never" counts as data only because the second line has the same domain in capitals.
// "Password 1" counts as data after "HARBOR", but not if the first field contains the word
// "domain".
it.each([
  ['HARBOR,ben,2027-01-01', true],
  ['"HARBOR","ben",""', true],
  ['HARBOR;ben;', true],
  ['HARBOR,ben,"Jan 5, 2027"', true],
  ['docks,ben,never', true],
  ['HARBOR,ben.cole,Open', true],
  ['HARBOR,ben,Open!', true],
  ['HARBOR;ben.cole;O,pe,n', true],
  ['Domain,User,Expiration', false],
  ['"Domäne";"Benutzer";"Kennwort"', false],
  ['Domain,User ID (e.g. ben.cole),Date (ISO 8601)', false],
  ['HARBOR,ben,Password 1', true],
  ['HARBOR,ben,Blue horse 42', true],
  ['Domain,User,Password 1', false],
  ['"domain";"user 1";"password1"', false],
  ['Accounts of 2027', false],
  ['', false],
])(
  'rejects the first line if it contains data instead of column names: %s',
  async (first, told) => {
    const { rejectedLines, lastColumnName } = await readRows(new Blob([`${first}\nDOCKS,rosa,x`]));
    expect(rejectedLines).toEqual(told ? [1] : []);
    if (told) expect(lastColumnName).toBe('');
  },
);

it('detects UTF-16 by its byte order mark', async () => {
  // The array stores the mark and the text in the same byte order, so the test works on any
  // machine.
  const units = Uint16Array.from('\ufeffhead\nHARBOR,zoë,€', (letter) => letter.charCodeAt(0));
  expect((await readRows(new Blob([units]))).rows).toEqual([['HARBOR', 'zoë', '€']]);
});

it('rejects text in an unknown encoding', async () => {
  // The byte 0xfc is "ü" in Latin-1, but invalid in UTF-8.
  const file = new Blob(['head\nHARBOR;hugo.ivy;Gr', Uint8Array.of(0xfc), 'n']);
  expect(await readRows(file).catch(failureText)).toContain('CSV UTF-8');
});

it('asks for a CSV file instead of a workbook, but accepts text that starts with the same letters', async () => {
  const workbook = new Blob([Uint8Array.of(0x50, 0x4b, 3, 4, 0xff), '\na,b,c']);
  // The capital S distinguishes this message from the one for undecodable text, which 0xff would
  // cause if the signature weren't checked first.
  expect(await readRows(workbook).catch(failureText)).toContain('Save it as CSV UTF-8');
  expect((await readRows(new Blob(['PK,user,password\na,b,c']))).rows).toHaveLength(1);
});

// The number 1 selects the longer message. Of the 10,000 numbers from 2 on, the 30 listed end with
// 31, which leaves 9970.
it.each([
  [[], /^$/],
  [[4], /^1 line was skipped \(.+\): 4$/],
  [[4, 9], /^2 lines were skipped \(.+\): 4, 9$/],
  [[1, 9], /^2 lines were skipped: 1, 9. The first line must .+ three columns.$/],
  [Array.from({ length: 10_000 }, (_, at) => at + 2), /^10000 lines .*, 31 and 9970 more$/],
])('lists the numbers of the rejected lines (%#)', (rejectedLines, text) => {
  expect(rejectedLinesText(rejectedLines)).toMatch(text);
});

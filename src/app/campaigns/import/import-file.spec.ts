/*
 * Checks what an import request takes from a file's name, and how a file's bytes become Base64 or
 * a refusal.
 */
import { expect, it } from 'vitest';
import { fileFields, readImportFile } from './import-file';

it.each([
  ['June.csv', 0, 'June'],
  ['June.CSV', 0, 'June'],
  ['June.Xlsx', 1, 'June'],
  ['June.csv.xlsx', 1, 'June.csv'],
  ['v1.2.csv', 0, 'v1.2'],
  ['June', 1, 'June'],
])(
  'returns the type and the name without extension for %s',
  (name, importType, originalFileName) => {
    expect(fileFields(name, 'QUJD')).toMatchObject({ importType, originalFileName });
  },
);

// The bytes c3 bc are one valid UTF-8 character, but fc alone is invalid, so the CSV file is
// refused. The workbook with fc passes because only CSV files are decoded.
it.each([
  ['June.csv', [0xc3, 0xbc], 'w7w='],
  ['June.csv', [0xfc], /CSV UTF-8/],
  ['June.xlsx', [0xfc], '/A=='],
])('reads the file %s with the bytes %j as %s', async (name, bytes, expected) => {
  const file = new File([new Uint8Array(bytes)], name);
  const content = await readImportFile(file).catch((error: Error) => error.message);
  expect(content).toEqual(
    typeof expected === 'string' ? expected : expect.stringMatching(expected),
  );
});

import { expect, it } from 'vitest';
import { fileFields } from './import-file';

it.each([
  ['June.csv', 0, 'June'],
  ['June.CSV', 0, 'June'],
  ['June.Xlsx', 1, 'June'],
  ['June.csv.xlsx', 1, 'June.csv'],
  ['v1.2.csv', 0, 'v1.2'],
  ['June', 1, 'June'],
])('takes the kind and the name from %s', (name, importType, originalFileName) => {
  expect(fileFields(name, 'QUJD')).toMatchObject({ importType, originalFileName });
});

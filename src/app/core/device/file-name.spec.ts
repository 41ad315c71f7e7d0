/*
 * Checks that folders and control characters are removed, and that names without a usable base get
 * `report`, as `/.pdf` becomes `report.pdf`.
 */
import { expect, it } from 'vitest';
import { safeFileName } from './file-name';

it.each([
  ['Logins 2023.pdf', 'Logins 2023.pdf'],
  ['../../etc/passwd', 'passwd'],
  ['C:\\reports\\Zoë.csv', 'Zoë.csv'],
  ['log\u0000ins\r\n.pdf', 'logins.pdf'],
  ['reports/', 'report'],
  ['..', 'report'],
  ['/.pdf', 'report.pdf'],
  ['', 'report'],
])('converts the file name %j to %j', (name, safe) => {
  expect(safeFileName(name)).toBe(safe);
});

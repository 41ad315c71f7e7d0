/*
 * Checks that widths adding up to 100% stay as they are, while widths adding up to 200% are
 * halved, which keeps their proportions.
 */
import { expect, it } from 'vitest';
import { pdfTable } from './pdf-table';

it.each([
  [
    ['4%', '48%', '48%'],
    ['4%', '48%', '48%'],
  ],
  [
    ['40%', '80%', '80%'],
    ['20%', '40%', '40%'],
  ],
])('fits columns with the widths %j on the page', async (widths, fitting) => {
  const columns = widths.map((width) => ({ title: 'Name', width, cell: () => '' }));
  const { table } = await pdfTable([], columns, [0, 0, 0, 0]);
  expect(table!.widths).toEqual(fitting);
});

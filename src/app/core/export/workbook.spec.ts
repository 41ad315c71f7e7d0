/*
 * Checks how records and arrays become cells, sheets and column widths. Both helpers convert a
 * single sheet and return one aspect of it.
 */
import { expect, it } from 'vitest';
import { toWorksheets } from './workbook';

const cellsOf = (values: object[], arrayMode = false) =>
  toWorksheets([{ wb: 'Report', values }], arrayMode)[0].data;
const widthsOf = (values: object[]) =>
  toWorksheets([{ wb: 'Report', values }], false)[0].columns?.map(({ width }) => width);

it('uses the field names of records as column titles', () => {
  const records = [
    { name: 'VPN', flagged: true, owner: { projectName: 'Spring Review' } },
    {
      ...{ name: 'Crew', count: 12 },
      owner: { domain: 'HARBOR', userId: 'zoe.muller', displayName: 'Zoë Müller' },
    },
  ];
  // The header collects the fields of both records, so a field that one of them lacks becomes
  // null.
  expect(cellsOf(records)).toEqual([
    ['name', 'flagged', 'owner', 'count'],
    ['VPN', true, 'Spring Review', null],
    ['Crew', null, 'Zoë Müller (HARBOR/zoe.muller)', 12],
  ]);
});

it('omits empty sheets, but keeps one if all sheets are empty', () => {
  const sheets = ['First', 'Second', 'Third'].map((wb) => ({ wb, values: [{ wb }] }));
  sheets[1].values = [];
  const names = (of: typeof sheets) => toWorksheets(of, false).map(({ sheet }) => sheet);
  expect(names(sheets)).toEqual(['First', 'Third']);
  expect(names([sheets[1]])).toEqual(['Second']);
});

// NaN isn't finite, so it's written as text, while an empty text becomes an empty cell.
it('writes texts unchanged, but cuts them to the maximum length of a cell', () => {
  expect(cellsOf([['=1+1', '007', 'x'.repeat(40_000), '', Number.NaN]], true)).toEqual([
    ['=1+1', '007', 'x'.repeat(32_767), null, 'NaN'],
  ]);
});

// In the second case, the number resets the width from 11 to 8, and "short" is too short to widen
// it again.
it.each([
  [[{ name: 'Ann', count: 12 }], [4, 8]],
  [[{ id: 'a long text' }, { id: 1 }, { id: 'short' }], [8]],
  [[{ id: 'x'.repeat(40_000) }], [255]],
])('adjusts the column widths to the content', (records, widths) => {
  expect(widthsOf(records)).toEqual(widths);
});

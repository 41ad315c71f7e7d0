/*
 * Checks the path of a report table to the PDF: `prepareTable` sorts and numbers the rows, then
 * `getReportObject` turns them into cells with fixed widths. Most tests inspect these plain
 * objects. The last one renders a document, because line positions exist only after the layout.
 */
import { expect, it } from 'vitest';
import type { ReportCell, ReportTable } from '../api/reports/legacy-report';
import { layOut } from './layout.fixture';
import { filterText } from './report-document';
import { prepareTable, getCustomColumns, getReportObject } from './report-table';

const DATE = 'VOND.Globals.QuillonDateTime';

/**
 * The keys of `columns` serve as titles and as symbolic names, so a test can add an internal ID
 * column just by its key.
 */
function table(columns: Record<string, string>, rowData: ReportCell[][] = []): ReportTable {
  const toColumn = ([localizedName, dataTypeName]: [string, string]) => ({
    localizedName,
    symbolicName: localizedName,
    dataTypeName,
    locale: null,
  });
  return { columns: Object.entries(columns).map(toColumn), rowData };
}
const text = 'System.String';
/**
 * `named(3)` returns the columns "#", "c1" and "c2". The title "#" matters, because equal shares
 * reserve 3% for it.
 */
const named = (count: number) =>
  table(
    Object.fromEntries(
      Array(count)
        .fill(0)
        .map((_, at) => [at ? `c${at}` : '#', text]),
    ),
  ).columns;

it('sorts by the first column, numbers the rows, and removes only the IDs of applications', () => {
  const columnTypes = { Name: text, WebAppId: text, 'Employee Id': text, WebApplicationId: text };
  const people = table(columnTypes, [
    ['Zoë', 'zoe', 'B-7', 'g1'],
    ['Anna', 'anna', 'B-1', 'g2'],
  ]);
  const { columns, rowData } = prepareTable(people);
  expect(columns.map(({ localizedName }) => localizedName)).toEqual([
    ...['#', 'Name', 'Employee Id'],
  ]);
  expect(rowData).toEqual([
    [1, 'Anna', 'B-1'],
    [2, 'Zoë', 'B-7'],
  ]);
});

// Rows b and c compare as equal. Reversing the direction doesn't swap them, because `toSorted` is
// stable.
it('sorts the newest dates first, and keeps the order of rows with the same date', () => {
  const logins = table({ When: DATE, Who: text }, [
    ['2026-01-01T08:00:00Z', 'a'],
    ['2026-03-01T08:00:00Z', 'b'],
    ['2026-03-01T08:00:00Z', 'c'],
  ]);
  expect(prepareTable(logins).rowData.map(([, , who]) => who)).toEqual(['b', 'c', 'a']);
});

it('converts line breaks and links to plain text, and shows the time below the date', () => {
  const cells = table(
    { When: DATE, Text: text, Link: text, Count: 'System.Int32', None: text, No: 'System.Boolean' },
    [['2026-03-01T08:05:00', 'one<br/>two<br/>three', '<a href="x">Open</a>', 0, null, false]],
  );
  // Skips the first row of the body, which contains the titles.
  const [, row] = getReportObject(cells, 'Logins').table!.body;
  // Without an offset, the string is read as local time, here as well as in the tested code.
  const moment = new Date('2026-03-01T08:05:00');
  expect(row.map((cell) => (cell as { text: string }).text)).toEqual([
    `${moment.toLocaleDateString()}\n${moment.toLocaleTimeString()}`,
    'one\ntwo\nthree',
    'Open',
    '0',
    '',
    'false',
  ]);
});

// With 5 columns, each share is 97 / 4 = 24.25, rounded to 24.3%. The second name contains both
// listed reports, but "Access Governance" is found first and has no widths for 12 columns, hence
// undefined.
it.each([
  ['Logins', 5, ['3%', '24.3%', '24.3%', '24.3%', '24.3%']],
  ['Access Governance Campaigns', 12, undefined],
  ['Campaigns', 12, ['3%', '15%', '6%', '11%', '11%', '11%', '11%', '8%', '6%', '6%', '6%', '6%']],
])('returns the column widths for the report "%s" with %i columns', (report, count, widths) => {
  expect(getCustomColumns(named(count), report, 97 / (count - 1))).toEqual(widths);
});

it.each([
  [
    { symbolicName: 'TargetUserDomain', textValue: 'AllDomains' },
    'Target User Domain: All Domains',
  ],
  [{ symbolicName: 'Status', textValue: 'Not Enrolled' }, 'Status: Not Enrolled'],
  [{ symbolicName: 'Since', minDateValue: '2026-03-01T08:00:00' }, 'Since:'],
])('converts filters to readable text', (filter, line) => {
  expect(filterText(filter)).toBe(line);
});

it('fits twelve columns with long addresses on the page, and each row number on one line', async () => {
  const titles = Array.from({ length: 11 }, (_, at) => [`Mail ${at}`, text] as const);
  const row = titles.map(() => 'maximiliane.featherstonehaugh@harborline.test');
  const arranged = prepareTable(table(Object.fromEntries(titles), [row]));
  // Replaces row number 1 with a five-digit one, the widest that the narrow column has to hold.
  arranged.rowData[0][0] = 50_000;
  const block = getReportObject(arranged, 'Access Governance Assignments');
  const cells = block.table!.body[1];
  const linesOf = await layOut({
    pageSize: 'A1',
    pageOrientation: 'landscape',
    pageMargins: [40, 150, 40, 60],
    content: [block],
    defaultStyle: { fontSize: 18 },
  });
  // A1 in landscape is about 2384 points wide, and the page margin takes 40 of them.
  const rightMargin = 2384 - 40;
  // The last column must start well before the margin, which fails if long addresses stretch the
  // columns before it.
  expect(linesOf(cells[11])[0]).toBeLessThan(rightMargin - 150);
  expect(linesOf(cells[0])).toHaveLength(1);
});

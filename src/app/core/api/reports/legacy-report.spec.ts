import { expect, it } from 'vitest';
import { joinApplications, type ReportData } from './legacy-report';

const column = (symbolicName: string) =>
  ({ symbolicName }) as ReportData['tables'][0]['columns'][0];

const report = (keyId: string) =>
  ({
    originalRequest: { reportIdentifier: { keyId } },
    tables: [
      {
        columns: ['User', 'WebApplication', 'EnterpriseApplication'].map(column),
        rowData: [
          ['eva', 'B', 'A'],
          ['finn', 'A', ''],
        ],
      },
    ],
  }) as unknown as ReportData;

it('merges the two application columns, and sorts the rows by web application', () => {
  expect(joinApplications(report('3600001')).tables).toEqual([
    {
      columns: ['User', 'WebApplication'].map(column),
      rowData: [
        ['finn', 'A'],
        ['eva', 'A'],
      ],
    },
  ]);
});

it("doesn't change other reports", () => {
  expect(joinApplications(report('2700001'))).toEqual(report('2700001'));
});

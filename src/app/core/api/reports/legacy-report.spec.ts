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

it('joins the two columns of applications, in the order of the web applications', () => {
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

it('leaves other reports alone', () => {
  expect(joinApplications(report('2700001'))).toEqual(report('2700001'));
});

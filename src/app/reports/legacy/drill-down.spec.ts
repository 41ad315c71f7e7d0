/*
 * Checks how the mappings of a drill-down link become filter values for the linked report. Each
 * case runs `childFilters` on the same two columns and the row "Mail", 7, with a fixed current
 * time so that date bounds are predictable.
 */
import { expect, it } from 'vitest';
import {
  ChildFilterType as Type,
  ParentValueSource,
  type ChildFilterMapping,
  type ReportColumn,
} from '../../core/api/reports/legacy-report';
import { childFilters } from './drill-down';

const { fromCell, literal } = ParentValueSource;
const now = '2024-05-15T12:00:00.000Z';
const columns = ['WebApplication', 'WebAppId'].map(
  (symbolicName) => ({ symbolicName }) as ReportColumn,
);

type Mapping = [
  ChildFilterMapping['parentValueSourceName'],
  ChildFilterMapping['childFilterTypeName'],
  string,
];

// "webappid" finds the second cell despite its case, and "EnterpriseApplication" has no column, so
// it falls back to "Mail". A date taken from a cell gives no filter, and a single literal bound
// gets `now` as its other end.
it.each<[Mapping[], object[]]>([
  [[[fromCell, Type.minInt, 'webappid']], [{ textValue: '7' }]],
  [[[fromCell, Type.string, 'EnterpriseApplication']], [{ textValue: 'Mail' }]],
  [[[fromCell, Type.minDate, 'WebAppId']], []],
  [[[literal, Type.string, 'WebAppId']], [{ textValue: 'WebAppId' }]],
  [[[literal, Type.minDate, 'then']], [{ minDateValue: 'then', maxDateValue: now }]],
  [[[literal, Type.maxDate, 'then']], [{ minDateValue: now, maxDateValue: 'then' }]],
  [
    [
      [literal, Type.maxDate, 'last'],
      [literal, Type.minDate, 'first'],
    ],
    [{ minDateValue: 'first', maxDateValue: 'last' }],
  ],
])('converts the mappings %j to the filter values %j', (mappings, handed) => {
  // All mappings target the filter "Child", so two date mappings must merge into one range in
  // either order.
  const link = {
    childReportId: '1',
    parentReportValueToChildFilterMappings: mappings.map(
      ([parentValueSourceName, childFilterTypeName, value]) => ({
        parentValueSourceName,
        childFilterTypeName,
        value,
        childFilterSymbolicName: 'Child',
      }),
    ),
  };
  expect(childFilters(link, columns, ['Mail', 7], new Date(now))).toEqual(
    handed.map((value) => ({ symbolicName: 'Child', ...value })),
  );
});

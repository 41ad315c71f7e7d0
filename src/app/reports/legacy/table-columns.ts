import { APPLICATION_IDS, type ReportTable } from '../../core/api/reports/legacy-report';
import { LegacyReportId } from './legacy-report-ids';

/** The report on license usage has two groups of columns. Buttons switch between them. */
const COLUMNS_BY_PARTITION = {
  Licenses: ['LicensesOwned', 'LicensesConsumed', 'LicensesUnused', 'LicensesComplianceNeed'],
  Delegations: ['DelegationsAssigned', 'DelegationsUsed', 'DelegationsUnused'],
};
export type Partition = keyof typeof COLUMNS_BY_PARTITION;

export function partitionsOf(keyId: string): Partition[] {
  return keyId === LegacyReportId.SSO_WEB_APP_LICENSE_USAGE ? ['Licenses', 'Delegations'] : [];
}

/**
 * Returns the columns to display. Each column has these fields, among others:
 *
 * - `at`: index of the column's cells in a row
 * - `link`: the report that the cells link to, if any
 * - `result`: total of the loaded rows, if the column has one
 */
export function visibleColumns(table: ReportTable, keyId: string, partition: Partition) {
  const summedColumns = partitionsOf(keyId).flatMap((name) => COLUMNS_BY_PARTITION[name]);
  const hidden = [
    ...APPLICATION_IDS,
    ...summedColumns.filter((name) => !COLUMNS_BY_PARTITION[partition].includes(name)),
  ];
  const sumOf = (at: number) => table.rowData.reduce((sum, row) => sum + (Number(row[at]) || 0), 0);
  return table.columns
    .map(({ symbolicName, localizedName, dataTypeName }, at) => {
      const name = symbolicName ?? '';
      const isSummed = summedColumns.includes(name);
      return {
        at,
        symbolicName: name,
        localizedName,
        isNumber: isSummed || /Int|Decimal|Double|Single/.test(dataTypeName),
        link: table.drillDownReportIdAndFilterMappingsByColumnSymbolicName?.[name],
        result: isSummed ? sumOf(at) : undefined,
      };
    })
    .filter(({ symbolicName }) => !hidden.includes(symbolicName));
}

export type VisibleColumn = ReturnType<typeof visibleColumns>[number];

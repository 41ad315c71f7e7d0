import {
  ChildFilterType,
  ParentValueSource,
  type DrillDownMapping,
  type ReportCell,
  type ReportColumn,
  type ReportTableFilter,
} from '../../core/api/reports/legacy-report';

/**
 * Returns the filter values for the report that a cell links to. They depend on the link and on the
 * row of the cell.
 */
export function childFilters(
  link: DrillDownMapping,
  columns: ReportColumn[],
  row: ReportCell[],
  now: Date,
) {
  const cellText = (name: string) => {
    const columnName = name.toLowerCase();
    const at = columns.findIndex(({ symbolicName }) => symbolicName?.toLowerCase() === columnName);
    return String(row[at] ?? '');
  };
  // Some reports list enterprise applications in the column of the web applications.
  const columnText = (name: string) =>
    cellText(name) || (name === 'EnterpriseApplication' ? cellText('WebApplication') : '');

  const values: ReportTableFilter[] = [];
  const ranges = new Map<string, ReportTableFilter>();
  for (const mapping of link.parentReportValueToChildFilterMappings ?? []) {
    const { childFilterSymbolicName: symbolicName, childFilterTypeName: type, value } = mapping;
    const isLiteral = mapping.parentValueSourceName === ParentValueSource.literal;
    if (type !== ChildFilterType.minDate && type !== ChildFilterType.maxDate) {
      values.push({ symbolicName, textValue: isLiteral ? value : columnText(value) });
    } else if (isLiteral) {
      const fullRange = {
        symbolicName,
        minDateValue: now.toISOString(),
        maxDateValue: now.toISOString(),
      };
      const bound = type === ChildFilterType.minDate ? 'minDateValue' : 'maxDateValue';
      ranges.set(symbolicName, { ...fullRange, ...ranges.get(symbolicName), [bound]: value });
    }
  }
  return [...values, ...ranges.values()];
}

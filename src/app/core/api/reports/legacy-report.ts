/**
 * Identifies a legacy report, which the main server creates. Requests must contain this object
 * unchanged.
 */
export interface ReportIdentifier {
  /** A number, as a string. */
  keyId: string;
  symbolicName: string;
  localizedName: string;
}

export const LegacyDataType = {
  TEXT: 'System.String',
  BOOLEAN: 'System.Boolean',
  DATE: 'VOND.Globals.QuillonDateTime',
} as const;

/**
 * Names of filters and columns that contain internal IDs. The server needs the IDs, but they mean
 * nothing to users.
 */
export const APPLICATION_IDS = ['WebApplicationId', 'EnterpriseApplicationId', 'WebAppId'];

export interface ListItem {
  text: string;
  value: string;
}

export interface LegacyReportFilter {
  symbolicName: string;
  localizedName: string;
  dataTypeName: string;
  /** Options to choose from. Empty if the user types the value. */
  dropDownListData?: ListItem[] | null;
  /** Name of another filter, whose value determines the options of this one. */
  impactedBy?: string | null;
}

export const ParentValueSource = {
  literal: 'LITERAL',
  fromCell: 'VALUE_FROM_CELL_WITH_SYMBOLIC_NAME',
} as const;

export const ChildFilterType = {
  string: 'TEXT_VALUE',
  minInt: 'MIN_INT_VALUE',
  maxInt: 'MAX_INT_VALUE',
  minDate: 'MIN_DATE_VALUE',
  maxDate: 'MAX_DATE_VALUE',
} as const;

export interface ChildFilterMapping {
  parentValueSourceName: (typeof ParentValueSource)[keyof typeof ParentValueSource];
  /** The value itself, or the name of the column whose cell contains the value. */
  value: string;
  childFilterTypeName: (typeof ChildFilterType)[keyof typeof ChildFilterType];
  childFilterSymbolicName: string;
}

/** The report that opens when the user selects a cell in a column. */
export interface DrillDownMapping {
  childReportId: string;
  parentReportValueToChildFilterMappings?: ChildFilterMapping[] | null;
}

export type DrillDowns = Partial<Record<string, DrillDownMapping>>;

export interface ReportTableFilter {
  symbolicName: string;
  textValue?: string;
  minDateValue?: string;
  maxDateValue?: string;
}

export interface ReportTableQuery {
  /** Null is a placeholder for a filter without a value. */
  filters: (ReportTableFilter | null)[];
  /** Symbolic name of the column, followed by "ASC" or "DESC". */
  dataViewSort: string | null;
  dataViewRowFilter?: null;
  /** Omit `pageSize` and `pageNumber` to load all rows. */
  pageSize?: number;
  pageNumber?: number;
}

export interface ReportDataRequest {
  reportIdentifier: ReportIdentifier;
  /** One query for each table, by table name. */
  reportTableQueryParameters: Record<string, ReportTableQuery>;
  locale: string;
}

export interface ReportColumn {
  localizedName: string;
  symbolicName: string | null;
  dataTypeName: string;
  locale: string | null;
}

export type ReportCell = string | number | boolean | null;

export interface ReportTable {
  columns: ReportColumn[];
  rowData: ReportCell[][];
  maxPageNumber?: number;
  drillDownReportIdAndFilterMappingsByColumnSymbolicName?: DrillDowns | null;
}

export interface ReportData {
  originalRequest: ReportDataRequest;
  tables: ReportTable[];
}

const MERGED_REPORT_ID = '3600001';

/**
 * Merges the columns for web applications and enterprise applications into one, and sorts the rows
 * by web application. Changes only the one report that has both columns.
 */
export function joinApplications(data: ReportData): ReportData {
  const [table, ...others] = data.tables ?? [];
  const columnAt = (name: string) =>
    table?.columns.findIndex(({ symbolicName }) => symbolicName === name) ?? -1;
  const [web, enterprise] = [columnAt('WebApplication'), columnAt('EnterpriseApplication')];
  const isMergedReport = data.originalRequest?.reportIdentifier.keyId === MERGED_REPORT_ID;
  if (!isMergedReport || web < 0 || enterprise < 0) return data;

  const rowData = table.rowData
    .toSorted((one, other) => compareCells(one[web], other[web]))
    .map((row) => row.with(web, row[enterprise] || row[web]).toSpliced(enterprise, 1));
  const columns = table.columns.toSpliced(enterprise, 1);
  return { ...data, tables: [{ ...table, columns, rowData }, ...others] };
}

/** Compares the values without converting them. Empty values come first. */
export function compareCells(one: ReportCell, other: ReportCell) {
  const [left, right] = [one ?? '', other ?? ''];
  if (left === right) return 0;
  return left < right ? -1 : 1;
}

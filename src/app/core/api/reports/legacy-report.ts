/** A report as the main server knows it. It is sent back as it came. */
export interface ReportIdentifier {
  /** A number as text. */
  keyId: string;
  symbolicName: string;
  localizedName: string;
}

export interface ReportTableFilter {
  symbolicName: string;
  textValue?: string;
  minDateValue?: string;
  maxDateValue?: string;
}

export interface ReportTableQuery {
  filters: ReportTableFilter[];
  /** The column's symbolic name with "ASC" or "DESC". */
  dataViewSort: string | null;
  dataViewRowFilter: null;
  /** Without these two all rows come. */
  pageSize?: number;
  pageNumber?: number;
}

export interface ReportDataRequest {
  reportIdentifier: ReportIdentifier;
  /** By the tables' names. */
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
}

export interface ReportData {
  originalRequest: ReportDataRequest;
  tables: ReportTable[];
}

const WITH_TWO_KINDS_OF_APPLICATION = '3600001';

/** One report names applications in two columns. They become one, in the order of the first. */
export function joinApplications(data: ReportData): ReportData {
  const [table, ...others] = data.tables ?? [];
  const columnAt = (name: string) =>
    table?.columns.findIndex(({ symbolicName }) => symbolicName === name) ?? -1;
  const [web, enterprise] = [columnAt('WebApplication'), columnAt('EnterpriseApplication')];
  const isThatReport =
    data.originalRequest?.reportIdentifier.keyId === WITH_TWO_KINDS_OF_APPLICATION;
  if (!isThatReport || web < 0 || enterprise < 0) return data;

  const rowData = table.rowData
    .toSorted((one, other) => compareCells(one[web], other[web]))
    .map((row) => row.with(web, row[enterprise] || row[web]).toSpliced(enterprise, 1));
  const columns = table.columns.toSpliced(enterprise, 1);
  return { ...data, tables: [{ ...table, columns, rowData }, ...others] };
}

/** Compares values as they are. Empty ones come first. */
export function compareCells(one: ReportCell, other: ReportCell) {
  const [left, right] = [one ?? '', other ?? ''];
  if (left === right) return 0;
  return left < right ? -1 : 1;
}

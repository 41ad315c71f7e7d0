/*
 * Serves the list of reports, their columns and filters, and their sorted and paged rows, all
 * taken from the definitions in `legacyReports`. `read` prepares a request for the routes that
 * depend on chosen filters, and `tableOf` describes the columns for metadata and data alike. All
 * tables share one name, so a filter or data request that holds no query under that name gets a
 * 404.
 */
import {
  compareCells,
  type ReportDataRequest,
  type ReportIdentifier,
} from '../../src/app/core/api/reports/legacy-report.ts';
import type { PgService } from '../../src/app/core/api/reports/pg.service.ts';
import { MenuId } from '../../src/app/core/constants/menu-ids.ts';
import {
  inWords,
  legacyReports,
  type RequestedFilters,
  type LegacyReport,
} from '../data/legacy-reports.ts';
import { knownPerson } from '../data/people.ts';
import { pageOf } from '../paging.ts';
import { route, type ReplyOf } from '../router.ts';

const tableName = 'Main';

const findReport = (wanted?: ReportIdentifier) =>
  legacyReports.find(({ keyId }) => keyId === wanted?.keyId);

function tableOf(report: LegacyReport, asked: RequestedFilters) {
  return {
    tableName,
    columns: Object.entries(report.columns).map(([symbolicName, dataTypeName]) => ({
      symbolicName,
      localizedName: inWords(symbolicName),
      dataTypeName,
      locale: null,
    })),
    drillDownReportIdAndFilterMappingsByColumnSymbolicName: report.links?.(asked) ?? {},
  };
}

/**
 * Returns the requested report with its query and filters, or undefined if the report or its table
 * is unknown.
 */
function read({ reportIdentifier, reportTableQueryParameters }: ReportDataRequest) {
  const report = findReport(reportIdentifier);
  const query = reportTableQueryParameters[tableName];
  if (!report || !query) return undefined;
  // Empty filter slots arrive as null and must go before their names are read. If two filters have
  // the same name, the later one wins.
  const filters = query.filters.filter((filter) => filter !== null);
  const asked: RequestedFilters = Object.fromEntries(
    filters.map((filter) => [filter.symbolicName, filter]),
  );
  return { report, query, asked };
}

export default [
  route('GET', '/vond/api/reports/delegated', ({ userId }) => {
    if (!knownPerson(userId).menu.includes(MenuId.REPORTS))
      return new Response(null, { status: 403 });
    // The symbolic name is derived from the title: "Locked Users (30 days)" becomes
    // LOCKED_USERS_30_DAYS_, since each run of other characters turns into one underscore.
    return legacyReports.map(({ keyId, localizedName }) => ({
      keyId,
      symbolicName: localizedName.replace(/\W+/g, '_').toUpperCase(),
      localizedName,
    })) satisfies ReplyOf<PgService['getDelegatedReports']>;
  }),

  route('POST', '/vond/api/reports/metadata', ({ body }) => {
    const { reportIdentifiers } = body as { reportIdentifiers: ReportIdentifier[] };
    // Unknown reports are skipped without an error, so the reply can be shorter than the request.
    // Nothing is chosen yet, hence the empty filters.
    return reportIdentifiers
      .flatMap((each) => findReport(each) ?? [])
      .map((report) => ({
        tables: [{ ...tableOf(report, {}), filters: report.filters({}) }],
      })) satisfies ReplyOf<PgService['getReportMetadata']>;
  }),

  route('POST', '/vond/api/reports/metadata/filters', ({ body }) => {
    const request = read(body as ReportDataRequest);
    if (!request) return new Response(null, { status: 404 });
    // The filters are computed again from the chosen values, but only those with an `impactedBy`
    // are returned.
    return request.report
      .filters(request.asked)
      .filter(({ impactedBy }) => impactedBy) satisfies ReplyOf<
      PgService['getReportMetadataFilters']
    >;
  }),

  route('POST', '/vond/api/reports/data', ({ body }) => {
    const originalRequest = body as ReportDataRequest;
    const request = read(originalRequest);
    if (!request) return new Response(null, { status: 404 });
    const { report, query, asked } = request;
    // A sort such as "Name DESC" splits into the column and the order; anything but DESC sorts
    // upward.
    const [column, order] = query.dataViewSort?.split(' ') ?? [];
    // Rows are arrays, so the column's position among the keys must be its position in each row.
    // Without a known column this is -1, and both compared cells are undefined.
    const at = Object.keys(report.columns).indexOf(column);
    const sorted = report
      .rows(asked)
      .sort((one, other) => compareCells(one[at], other[at]) * (order === 'DESC' ? -1 : 1));
    // Paging comes after sorting, so that the order holds across pages.
    const { rows: rowData, maxPageNumber } = pageOf(sorted, query.pageNumber, query.pageSize);
    return {
      originalRequest,
      tables: [{ ...tableOf(report, asked), rowData, maxPageNumber }],
    } satisfies ReplyOf<PgService['getReportData']>;
  }),
];

import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map, tap } from 'rxjs';
import { onLogout } from '../../events/on-logout';
import { requireSuccessfulResponse } from '../../http/outcome';
import { loaderHeader } from '../../http/request-options';
import { AuthService } from '../../session/auth.service';
import { ApiPaths } from '../../constants/api-paths';
import {
  joinApplications,
  type DrillDowns,
  type LegacyReportFilter,
  type ReportColumn,
  type ReportData,
  type ReportDataRequest,
  type ReportIdentifier,
} from './legacy-report';

export interface ReportMetadata {
  tables: {
    tableName: string;
    columns: ReportColumn[];
    filters?: LegacyReportFilter[] | null;
    drillDownReportIdAndFilterMappingsByColumnSymbolicName?: DrillDowns | null;
  }[];
}

/**
 * Client for legacy reports, which the main server returns as tables. The newer reports come from
 * the reporting server.
 */
@Service()
export class PgService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);

  /** The reports that the user may run. */
  delegatedReports: ReportIdentifier[] = [];

  constructor() {
    onLogout(() => (this.delegatedReports = []));
  }

  getDelegatedReports(showLoader = false) {
    const json = 'application/json';
    const headers = { 'Content-Type': json, Accept: json, ...loaderHeader(showLoader) };
    return this.http
      .get<ReportIdentifier[]>(this.url(ApiPaths.GET_PG_DELEGATED_REPORTS), { headers })
      .pipe(map(requireSuccessfulResponse));
  }

  getReportMetadata(request: { reportIdentifiers: ReportIdentifier[]; locale: string }) {
    return this.post<ReportMetadata[]>(ApiPaths.GET_PG_REPORT_METADATA, request);
  }

  /** Loads the filters with their current options. */
  getReportMetadataFilters(request: ReportDataRequest) {
    return this.post<LegacyReportFilter[]>(ApiPaths.GET_PG_REPORT_METADATA_FILTERS, request);
  }

  getReportData(request: ReportDataRequest, showLoader: boolean) {
    return this.post<ReportData>(ApiPaths.GET_PG_REPORT_DATA, request, showLoader).pipe(
      map(joinApplications),
    );
  }

  /** Loads all rows as unparsed JSON. There may be thousands of rows, so parse them in a worker. */
  getWholeReport(request: ReportDataRequest) {
    return this.http.post(this.url(ApiPaths.GET_PG_REPORT_DATA), request, {
      headers: loaderHeader(false),
      responseType: 'arraybuffer',
    });
  }

  /**
   * Sends a request that only reads data. Null entries stay in the response, because they are the
   * empty cells of a report's rows.
   */
  private post<Reply>(path: string, request: object, showLoader = true) {
    return this.http
      .post<Reply>(this.url(path), request, { headers: loaderHeader(showLoader) })
      .pipe(tap((reply) => requireSuccessfulResponse(reply)));
  }

  private url(path: string) {
    return this.auth.baseUrl + path;
  }
}

import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import { onLogout } from '../../events/on-logout';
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
    return this.http.get<ReportIdentifier[]>(this.url(ApiPaths.GET_PG_DELEGATED_REPORTS), {
      headers: { 'Content-Type': json, Accept: json, ...loaderHeader(showLoader) },
    });
  }

  getReportMetadata(request: { reportIdentifiers: ReportIdentifier[]; locale: string }) {
    return this.http.post<ReportMetadata[]>(this.url(ApiPaths.GET_PG_REPORT_METADATA), request);
  }

  /** Loads the filters with their current options. */
  getReportMetadataFilters(request: ReportDataRequest) {
    const url = this.url(ApiPaths.GET_PG_REPORT_METADATA_FILTERS);
    return this.http.post<LegacyReportFilter[]>(url, request);
  }

  getReportData(request: ReportDataRequest, showLoader: boolean) {
    return this.http
      .post<ReportData>(this.url(ApiPaths.GET_PG_REPORT_DATA), request, {
        headers: loaderHeader(showLoader),
      })
      .pipe(map(joinApplications));
  }

  /** Loads all rows as unparsed JSON. There may be thousands of rows, so parse them in a worker. */
  getWholeReport(request: ReportDataRequest) {
    return this.http.post(this.url(ApiPaths.GET_PG_REPORT_DATA), request, {
      headers: loaderHeader(false),
      responseType: 'arraybuffer',
    });
  }

  private url(path: string) {
    return this.auth.baseUrl + path;
  }
}

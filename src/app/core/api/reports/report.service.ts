import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import { onLogout } from '../../events/on-logout';
import { fillPath } from '../../http/fill-path';
import { requireResult } from '../../http/outcome';
import { changeRequestContext, loaderHeader, toHttpParams } from '../../http/request-options';
import { withoutNullEntries } from '../../http/without-null-entries';
import { AuthService } from '../../session/auth.service';
import { ApiPaths } from '../../constants/api-paths';

interface Reply<Result> {
  result?: Result;
  message?: string;
}

export interface ReportCategory {
  id: number;
  name: string;
  shortName?: string;
  /** Usually a data URL. */
  base64Icon?: string;
}

export interface ReportItem {
  id: number;
  name: string;
}

export const ReportFilterType = {
  SORT_BY: 0,
  SORT_BY_ASC: 1,
  TEXT: 2,
  NUMBER: 3,
  DATE: 4,
  OPTIONS: 5,
  DOMAIN: 6,
  USER_ID: 7,
  ORGANIZATION_UNIT: 8,
} as const;
export type ReportFilterType = (typeof ReportFilterType)[keyof typeof ReportFilterType];

export interface ReportFilterOption {
  value: string;
  description: string;
}

export interface ReportFilter {
  id: string;
  description: string;
  filterType: ReportFilterType;
  isRequired: boolean;
  options?: ReportFilterOption[] | null;
}

export interface ReportFilterValue {
  id: string;
  value: string | ReportFilterOption;
}

export const ReportExportType = { PDF: 0, CSV: 1, EXCEL: 2 } as const;
export type ReportExportType = (typeof ReportExportType)[keyof typeof ReportExportType];

/**
 * Client for the report center. The reporting server creates these reports, and the user is
 * notified when they are ready.
 */
@Service()
export class ReportService {
  private readonly http = inject(HttpClient);
  private readonly auth = inject(AuthService);

  /** The date range that was selected last. It's the default for the next report. */
  selectedDateOpt = 'Today';

  constructor() {
    onLogout(() => (this.selectedDateOpt = 'Today'));
  }

  getReportCategories(showLoader = false) {
    return this.get<ReportCategory[]>(this.url(ApiPaths.REPORT_CATEGORIES), showLoader);
  }

  getReportsByCategory(categoryId: number, showLoader = false) {
    const url = this.url(ApiPaths.REPORTS_BY_CATEGORY, { categoryId });
    return this.get<ReportItem[]>(url, showLoader);
  }

  getReports(showLoader = true) {
    return this.http.get<unknown>(this.url(ApiPaths.REPORT), { headers: loaderHeader(showLoader) });
  }

  /** Returns the whole response, because its message explains why a report has no filters. */
  getReportFilters(reportId: number, showLoader = true) {
    return this.http.get<Reply<ReportFilter[]>>(
      this.url(ApiPaths.GET_REPORT_FILTER, { reportId }),
      { headers: loaderHeader(showLoader) },
    );
  }

  /**
   * Asks the server to generate a report as a file. The server only queues the job. When the file
   * is ready, the user receives a notification with a download link.
   */
  enqueueReportUpload(
    reportId: number,
    filters: ReportFilterValue[],
    exportType: ReportExportType,
  ) {
    return this.http.post<Reply<unknown>>(
      this.url(ApiPaths.POST_ENQUEUE_REPORT_UPLOAD, { reportId }),
      filters,
      { params: toHttpParams({ exportType }), context: changeRequestContext() },
    );
  }

  /** Downloads a finished report. The notification about the report contains the file name. */
  downloadReport(reportId: number) {
    return this.http.get(this.url(ApiPaths.GET_REPORT_DOWNLOAD, { reportId }), {
      headers: { Accept: 'application/pdf' },
      responseType: 'blob',
    });
  }

  private get<Result>(url: string, showLoader: boolean) {
    return this.http
      .get<Reply<Result>>(url, { headers: loaderHeader(showLoader) })
      .pipe(map(requireResult), map(withoutNullEntries));
  }

  private url(path: string, values: Record<string, number> = {}) {
    return this.auth.repBaseUrl + fillPath(path, values);
  }
}

/*
 * Turns a legacy report into a PDF or a workbook without blocking the user. openExportSheet loads
 * the first rows, asks for a format and puts a job on exportFileQueue; the subscription made in
 * the constructor passes it to handleAction without waiting for earlier jobs. handleAction loads
 * all rows, writes the file and replaces the busy notice with a message that offers it. Signing
 * out aborts the signal that a job took at its start.
 */
import { inject, Service } from '@angular/core';
import { BehaviorSubject, filter, firstValueFrom } from 'rxjs';
import type { ReportData, ReportDataRequest } from '../api/reports/legacy-report';
import { PgService } from '../api/reports/pg.service';
import { logoutSignal } from '../events/logout-signal';
import { onLogout } from '../events/on-logout';
import { backgroundContext } from '../events/action-context';
import { showError } from '../feedback/show-error';
import { UtilityService } from '../feedback/utility.service';
import { ExportService, type ExportMode } from './export.service';
import { pagePictures } from './pictures';
import { reportPictures } from './report-document';
import { writeReport } from './write-file';

export interface ExportJob {
  state: ExportMode;
  reportDataRequest: ReportDataRequest;
  /** The first rows of the report, for a preview. */
  prevReportData: ReportData;
}

const FIRST_ROWS = 100;

/**
 * Exports complete legacy reports in the background, while the user continues to work. Several
 * exports can run at the same time.
 */
@Service()
export class BackgroundExport {
  private readonly exports = inject(ExportService);
  private readonly pgService = inject(PgService);
  private readonly utility = inject(UtilityService);
  private readonly untilLogout = logoutSignal();

  /**
   * Holds the last job, including its preview rows, until another job or a sign-out replaces it.
   * The undefined values are filtered out before handleAction.
   */
  readonly exportFileQueue = new BehaviorSubject<ExportJob | undefined>(undefined);

  constructor() {
    this.exportBackground();
    onLogout(() => this.exportFileQueue.next(undefined));
  }

  async openExportSheet(reportDataRequest: ReportDataRequest) {
    const start = withPages(reportDataRequest, { pageNumber: 1, pageSize: FIRST_ROWS });
    const reading = firstValueFrom(this.pgService.getReportData(start, true));
    // If the first rows can't be loaded, the error is shown and the user isn't asked for a format.
    const prevReportData = await reading.catch((error) => showError(this.utility, error));
    if (!prevReportData) return;
    const state = await this.exports.chooseExportMode();
    if (state) this.exportFileQueue.next({ state, reportDataRequest, prevReportData });
  }

  private exportBackground() {
    this.exportFileQueue
      .pipe(filter((job) => job !== undefined))
      .subscribe((job) => void this.handleAction(job));
  }

  async handleAction({ state, reportDataRequest, prevReportData }: ExportJob) {
    // Taken before the first await, so that a sign-out during any later step is noticed.
    const signal = this.untilLogout();
    const { symbolicName, localizedName } = reportDataRequest.reportIdentifier;
    // File names contain the domains, because users may export the same report for several domains.
    const domains = domainsOf(reportDataRequest);
    // The symbolic name "Lab / R&D" and the domain DOCKS give "Lab / R&D DOCKS". ExportService
    // replaces the slash when it delivers the file.
    const name = [symbolicName, ...domains].join(' ');
    const title = [localizedName, ...domains].join(', ');
    const write = async (report: ReportData | ArrayBuffer) =>
      writeReport(
        report,
        reportDataRequest,
        state === 'report' ? undefined : await pagePictures(reportPictures),
        signal,
      );
    // Runs beside the main export and handles its own errors, so a failed preview doesn't stop the
    // complete file.
    const preview = () =>
      write(prevReportData)
        .then((pdf) => this.exports.getFileContext(`${name}_preview`, state, pdf))
        .catch((error: unknown) => this.exports.exportFailed(error));

    // Without a maxPageNumber, the first rows count as the whole report. With 3 pages, the button
    // says that it shows the first 100 rows.
    const isPart = (prevReportData.tables[0]?.maxPageNumber ?? 1) > 1;
    const text = isPart ? `Preview (first ${FIRST_ROWS} rows)` : 'Preview';
    const previewButton = { text, handler: () => void preview() };
    const notice = await this.exports.showBusyNotice(
      state === 'report' ? [] : [previewButton],
      title,
    );
    try {
      signal.throwIfAborted();
      const allRows = withPages(reportDataRequest, {});
      const report = await firstValueFrom(this.pgService.getWholeReport(allRows));
      const file = await write(report);
      await notice.dismiss();
      // Checked again, because loading and writing take a while. Otherwise the file would be
      // offered after a sign-out.
      signal.throwIfAborted();
      await this.exports.generatePdf(name, state, file, title);
    } catch (error) {
      await notice.dismiss();
      // A sign-out isn't a failure, so nothing is logged or shown.
      if (signal.aborted) return;
      console.error('The export failed', error);
      showError(this.utility, error, '', backgroundContext(title));
    }
  }
}

/** Returns the domains that the report is filtered by. */
function domainsOf({ reportTableQueryParameters }: ReportDataRequest) {
  // Null filters and empty values add nothing. A Domain filter with DOCKS and a Currency filter
  // with USD give just DOCKS.
  return Object.values(reportTableQueryParameters)
    .flatMap(({ filters }) => filters ?? [])
    .filter((filter) => filter?.symbolicName.includes('Domain'))
    .flatMap((filter) => filter?.textValue || []);
}

/**
 * Returns a copy of the request for other pages of the report. The original must not change,
 * because the report viewer still uses it.
 */
function withPages(request: ReportDataRequest, pages: { pageNumber?: number; pageSize?: number }) {
  const reportTableQueryParameters: ReportDataRequest['reportTableQueryParameters'] = {};
  for (const [name, query] of Object.entries(request.reportTableQueryParameters)) {
    const { pageNumber, pageSize } = pages;
    // Both values are set even if they're undefined, so passing {} clears page limits that the
    // original request had.
    reportTableQueryParameters[name] = { ...query, pageNumber, pageSize };
  }
  return { ...request, reportTableQueryParameters };
}

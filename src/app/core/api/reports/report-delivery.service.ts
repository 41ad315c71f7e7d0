import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { FileDelivery } from '../../device/file-delivery';
import { WORKBOOK } from '../../device/phone-files';
import { PhoneShell } from '../../device/phone-shell';
import { createActionContext, type ActionContext } from '../../events/action-context';
import { showError } from '../../feedback/show-error';
import { UtilityService } from '../../feedback/utility.service';
import { parseOutcome, Refusal } from '../../http/outcome';
import { ReportService } from './report.service';

const PDF = 'application/pdf';

/** A finished report, as identified in a push message or notification. */
export interface ReportRecord {
  /** Number of the report in the download queue. */
  id: number;
  fileName: string;
}

/** Downloads finished reports from the reporting server, and displays or saves them. */
@Service()
export class ReportDelivery {
  private readonly files = inject(FileDelivery);
  private readonly reports = inject(ReportService);
  private readonly router = inject(Router);
  private readonly shell = inject(PhoneShell);
  private readonly utility = inject(UtilityService);
  /**
   * IDs of the reports that are being downloaded, so that a double-click downloads a report only
   * once.
   */
  private readonly runningDownloads = new Set<number>();

  /**
   * Displays a PDF in a new window. Other files are saved, and so is a PDF if no window can open.
   * Never throws an error: if the download fails, a message is displayed.
   */
  deliverReport(report: ReportRecord) {
    return this.download(report, createActionContext(this.router, report.fileName));
  }

  private async download({ id, fileName }: ReportRecord, context: ActionContext) {
    if (this.runningDownloads.has(id)) return;
    this.runningDownloads.add(id);
    const type = this.getFileType(fileName);
    try {
      const data = await firstValueFrom(this.reports.downloadReport(id));
      if (!data?.size) throw new Error('The report is empty.');
      // A server that is down may return an HTML page, which must not be saved as the report.
      if (data.type.startsWith('text/html')) throw new Error('The response is an HTML page.');
      // No report is a JSON file, so the server has returned an error in its usual format.
      if (data.type.includes('json')) throw parseRefusal(await data.text());
      const file = new Blob([data], { type });
      const isShown =
        type === PDF && (await this.files.open(file, fileName, 'width=1000, height=800'));
      if (!isShown) await this.files.save(file, fileName);
    } catch (error) {
      showError(this.utility, error, '', context);
    } finally {
      this.runningDownloads.delete(id);
    }
  }

  /**
   * Returns the MIME type of the file. A phone selects the app for the file by this type, so a
   * workbook needs its own type there.
   */
  getFileType(fileName: string) {
    if (/\.pdf/i.test(fileName)) return PDF;
    return this.shell.isPhone && /\.xlsx$/i.test(fileName) ? WORKBOOK : 'text/csv';
  }
}

function parseRefusal(json: string) {
  const outcome = parseOutcome(JSON.parse(json));
  return outcome.kind === 'refused'
    ? new Refusal(outcome.text)
    : new Error('The response contains no report.');
}

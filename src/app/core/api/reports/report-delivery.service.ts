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

/** A finished report, as a push message or a notification names it. */
export interface ReportRecord {
  /** Its number in the download queue. */
  id: number;
  fileName: string;
}

/** Brings finished reports from the reporting server to the person. */
@Service()
export class ReportDelivery {
  private readonly files = inject(FileDelivery);
  private readonly reports = inject(ReportService);
  private readonly router = inject(Router);
  private readonly shell = inject(PhoneShell);
  private readonly utility = inject(UtilityService);
  /** A double click brings one file. */
  private readonly underWay = new Set<number>();

  /** Shows a PDF, and saves anything else, or a PDF that gets no window. Never fails: a failure is told. */
  deliverReport(report: ReportRecord) {
    return this.bring(report, createActionContext(this.router, report.fileName));
  }

  private async bring({ id, fileName }: ReportRecord, context: ActionContext) {
    if (this.underWay.has(id)) return;
    this.underWay.add(id);
    const type = this.getFileType(fileName);
    try {
      const data = await firstValueFrom(this.reports.downloadReport(id));
      if (!data?.size) throw new Error('The report came without content.');
      // A server that is down answers with a page, which must not get the report's name.
      if (data.type.startsWith('text/html')) throw new Error('A page came in place of the report.');
      // No report is of this type: the server refuses as it does elsewhere.
      if (data.type.includes('json')) throw refusalIn(await data.text());
      const file = new Blob([data], { type });
      const isShown =
        type === PDF && (await this.files.open(file, fileName, 'width=1000, height=800'));
      if (!isShown) await this.files.save(file, fileName);
    } catch (error) {
      showError(this.utility, error, '', context);
    } finally {
      this.underWay.delete(id);
    }
  }

  /** A phone looks for an application by the type, so there a workbook must not pass for text. */
  getFileType(fileName: string) {
    if (/\.pdf/i.test(fileName)) return PDF;
    return this.shell.isPhone && /\.xlsx$/i.test(fileName) ? WORKBOOK : 'text/csv';
  }
}

function refusalIn(json: string) {
  const outcome = parseOutcome(JSON.parse(json));
  return outcome.kind === 'refused'
    ? new Refusal(outcome.text)
    : new Error('An answer came in place of the report.');
}

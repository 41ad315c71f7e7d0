import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ReportService } from '../api/reports/report.service';
import { FileDelivery } from '../device/file-delivery';
import { tellFailure } from '../feedback/tell-failure';
import { ToastService } from '../feedback/toast.service';
import { UtilityService } from '../feedback/utility.service';
import { DeviceRegistry } from './device-registry';
import type { ReportRecord } from './push-message';

const PDF = 'application/pdf';
const WORKBOOK = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Messages that only show for a while, and the finished reports that some of them offer. */
export class PushToasts extends DeviceRegistry {
  private readonly files = inject(FileDelivery);
  private readonly reports = inject(ReportService);
  private readonly toasts = inject(ToastService);
  protected readonly utility = inject(UtilityService);

  promptReportToast(title: string | undefined, report: ReportRecord) {
    const download = { text: 'Download', handler: () => void this.onDownloadClick(report) };
    return this.show(title || report.fileName, 10_000, [download]);
  }

  async promptToast(_title: string | undefined, body: string) {
    if (body) await this.show(body, 5000);
  }

  private show(message: string, duration: number, buttons: object[] = []) {
    const dismiss = { text: 'Dismiss', side: 'end' as const, role: 'cancel' };
    return this.toasts.present(message, [...buttons, dismiss], duration);
  }

  /** Hands a finished report to the person: a PDF to look at, anything else to keep. */
  async onDownloadClick({ id, fileName }: ReportRecord) {
    const type = this.getFileType(fileName);
    try {
      const data = await firstValueFrom(this.reports.downloadReport(id));
      const file = new Blob([data], { type });
      const isShown =
        type === PDF && (await this.files.open(file, fileName, 'width=1000, height=800'));
      if (!isShown) await this.files.save(file, fileName);
    } catch (error) {
      tellFailure(this.utility, error);
    }
  }

  /** A phone looks for an application by the type, so there a workbook has its real one. */
  getFileType(fileName: string) {
    if (/\.pdf/i.test(fileName)) return PDF;
    return this.shell.isPhone && /\.xlsx$/i.test(fileName) ? WORKBOOK : 'text/csv';
  }
}

import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { FileDelivery } from '../device/file-delivery';
import { ToastService } from '../feedback/toast.service';
import { fillPath } from '../http/fill-path';
import { ApiPaths } from '../vocabulary/api-paths';
import { StorageKeys } from '../vocabulary/storage-keys';
import { DeviceRegistry } from './device-registry';
import type { ReportRecord } from './push-message';

const PDF = 'application/pdf';
const WORKBOOK = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Messages that only show for a while, and the finished reports that some of them offer. */
export class PushToasts extends DeviceRegistry {
  private readonly files = inject(FileDelivery);
  private readonly toasts = inject(ToastService);

  get reportingBaseUrl() {
    return this.storage.localGet(StorageKeys.REPORTS_BASE_URL, false) ?? '';
  }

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

  downloadReport({ id }: Pick<ReportRecord, 'id'>) {
    const path = fillPath(ApiPaths.GET_REPORT_DOWNLOAD, { reportId: id });
    return this.http.get(this.reportingBaseUrl + path, { responseType: 'arraybuffer' });
  }

  /** Hands a finished report to the person: a PDF to look at, anything else to keep. */
  async onDownloadClick(report: ReportRecord) {
    const { fileName } = report;
    const type = this.getFileType(fileName);
    try {
      const data = await firstValueFrom(this.downloadReport(report));
      const isShown =
        type === PDF &&
        (await this.files.open(new Blob([data], { type }), fileName, 'width=1000, height=800'));
      if (!isShown) await this.saveToDevice(data, fileName, type);
    } catch (error) {
      console.error(error);
    }
  }

  /** A phone also shows the file. */
  saveToDevice(data: ArrayBuffer, fileName: string, type: string) {
    return this.files.save(new Blob([data], { type }), fileName);
  }

  /** A phone looks for an application by the type, so there a workbook has its real one. */
  getFileType(fileName: string) {
    if (/\.pdf/i.test(fileName)) return PDF;
    return this.shell.isPhone && /\.xlsx$/i.test(fileName) ? WORKBOOK : 'text/csv';
  }
}

import { inject, Service } from '@angular/core';
import { ReportDelivery, type ReportRecord } from '../api/reports/report-delivery.service';
import { ToastService } from '../feedback/toast.service';

/** Messages that only show for a while. */
@Service()
export class PushToasts {
  private readonly delivery = inject(ReportDelivery);
  private readonly toasts = inject(ToastService);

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

  onDownloadClick(report: ReportRecord) {
    return this.delivery.deliverReport(report);
  }
}

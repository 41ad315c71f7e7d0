import { inject, Service } from '@angular/core';
import { ReportDelivery, type ReportRecord } from '../api/reports/report-delivery.service';
import { logoutSignal } from '../events/logout-signal';
import { staysOpenOn } from '../feedback/page-dialogs';
import { ToastService } from '../feedback/toast.service';

/** Shows push messages that disappear after a few seconds. */
@Service()
export class PushToasts {
  private readonly delivery = inject(ReportDelivery);
  private readonly toasts = inject(ToastService);
  private readonly untilLogout = logoutSignal();

  promptReportToast(title: string | undefined, report: ReportRecord) {
    const download = { text: 'Download', handler: () => void this.onDownloadClick(report) };
    return this.show(title || report.fileName, 10_000, [download]);
  }

  async promptToast(_title: string | undefined, body: string) {
    if (body) await this.show(body, 5000);
  }

  /**
   * Shows a toast. If a dialog with a message is open, waits until the user has closed it. On a
   * phone, the toast would cover the "OK" button, and it usually repeats the message.
   */
  private async show(message: string, duration: number, buttons: object[] = []) {
    const session = this.untilLogout();
    const dialogs = [...document.querySelectorAll('ion-modal')];
    await dialogs.find((dialog) => staysOpenOn(dialog, 'navigation'))?.onDidDismiss();
    if (session.aborted) return;
    const dismiss = { text: 'Dismiss', side: 'end' as const, role: 'cancel' };
    await this.toasts.present(message, [...buttons, dismiss], duration);
  }

  onDownloadClick(report: ReportRecord) {
    return this.delivery.deliverReport(report);
  }
}

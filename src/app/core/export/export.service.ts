import { inject, Injector, Service } from '@angular/core';
import type { ToastButton } from '@ionic/angular';
import type { ReportDataRequest } from '../api/reports/legacy-report';
import { getBase64 } from '../formats/data-url';
import { FileDelivery } from '../device/file-delivery';
import { titleAsFileName } from '../device/file-name';
import { PhoneShell } from '../device/phone-shell';
import { logoutSignal } from '../events/logout-signal';
import { DialogService } from '../feedback/dialog.service';
import { showCodeLoadError } from '../feedback/show-error';
import { ToastService } from '../feedback/toast.service';
import { UtilityService } from '../feedback/utility.service';
import { isCodeMissing } from '../http/missing-code';
import { failureText, isSessionOver } from '../http/outcome';
import { yieldToBrowser } from './yield-to-browser';
import type { PdfDocument } from './pdf-document';
import { getBase64ImageFromURL } from './pictures';
import type { ExportSheet } from './workbook';
import { writePdf, writeWorkbook } from './write-file';

/**
 * How to export data. "download" saves a PDF, "open" displays a PDF, "report" saves a workbook, and
 * "more" shares a PDF with other apps on the phone.
 */
export type ExportMode = 'download' | 'open' | 'report' | 'more';

/** Time in ms after which a message shows that an export is still running. */
const NOTICE_DELAY = 700;

/** Writes export files, and saves, opens or shares them. Signing out cancels running exports. */
@Service()
export class ExportService {
  private readonly dialogs = inject(DialogService);
  private readonly files = inject(FileDelivery);
  private readonly injector = inject(Injector);
  private readonly phone = inject(PhoneShell);
  private readonly utility = inject(UtilityService);
  private readonly toasts = inject(ToastService);
  private readonly untilLogout = logoutSignal();

  readonly blobToBase64 = getBase64;
  readonly getBase64ImageFromURL = getBase64ImageFromURL;

  /** Asks the user for the export format. Returns undefined if the user cancels. */
  async chooseExportMode() {
    const modes: { text: string; mode: ExportMode }[] = [
      { text: 'Reports (Excel)', mode: 'report' },
      { text: 'Download PDF', mode: 'download' },
      this.phone.isPhone ? { text: 'More...', mode: 'more' } : { text: 'Open PDF', mode: 'open' },
    ];
    return (await this.dialogs.showActionSheet('Export', modes))?.mode;
  }

  /**
   * Exports a complete legacy report. The code for this is loaded on demand, because only some
   * users have such reports.
   */
  async openExportSheet(request: ReportDataRequest) {
    try {
      const { BackgroundExport } = await import('./background-export');
      await this.injector.get(BackgroundExport).openExportSheet(request);
    } catch (error) {
      await this.exportFailed(error);
    }
  }

  /**
   * Writes and delivers an export file. If `documentDefinition` is a function, it's only called for
   * a PDF. If the export fails, a message is displayed.
   */
  async handleExportContext(
    mode: ExportMode,
    documentDefinition: PdfDocument | (() => PdfDocument | Promise<PdfDocument>),
    fileName: string,
    sheets: ExportSheet[],
  ) {
    const signal = this.untilLogout();
    const notice = this.showNoticeIfSlow(signal);
    // Let the browser draw the page first, because the data may have just arrived. Preparing
    // thousands of records would block the page for a while.
    await yieldToBrowser();
    try {
      signal.throwIfAborted();
      if (mode === 'report') return await this.exportExcel(sheets, `${fileName}.xlsx`);
      const isReady = typeof documentDefinition !== 'function';
      const pdf = await writePdf(isReady ? documentDefinition : await documentDefinition(), signal);
      await this.getFileContext(fileName, mode, pdf, 'Export share');
    } catch (error) {
      await this.exportFailed(error);
    } finally {
      notice.end();
    }
  }

  /**
   * Delivers a finished file. If `mode` is "report", the file must be a workbook, otherwise a PDF.
   */
  getFileContext(name: string, mode: ExportMode, file: Blob, shareTitle = '') {
    if (mode === 'report') return this.saveExcelFile(file, `${name}.xlsx`);
    if (mode === 'more') return this.shareFile(name, file, shareTitle);
    return mode === 'download' ? this.downloadFile(name, file) : this.openFile(name, file);
  }

  async exportExcel(sheets: ExportSheet[], fileName: string, arrayMode = false) {
    const workbook = await writeWorkbook(sheets, arrayMode, this.untilLogout());
    await this.saveExcelFile(workbook, fileName);
  }

  saveExcelFile(workbook: Blob, fileName: string) {
    return this.files.save(workbook, titleAsFileName(fileName));
  }

  downloadFile(name: string, file: Blob, extension = '.pdf') {
    return this.saveToDevice(file, titleAsFileName(name) + extension);
  }

  /** Saves the file. In a browser, this is a download. */
  saveToDevice(file: Blob, fileName: string) {
    return this.files.save(file, fileName);
  }

  shareFile(name: string, pdf: Blob, title = '') {
    return this.files.share(pdf, `${titleAsFileName(name)}.pdf`, title);
  }

  /**
   * Opens a PDF in a new window. Browsers allow this only for a short time after a tap. If it's too
   * late, shows a message with a button that opens the PDF.
   */
  async openFile(name: string, pdf: Blob) {
    if (await this.files.open(pdf, `${titleAsFileName(name)}.pdf`)) return;
    await this.generatePdf(name, 'open', pdf);
  }

  /** Shows a message that the file has been written, with a button that opens or downloads it. */
  async generatePdf(name: string, mode: ExportMode, file: Blob, title = '') {
    const deliver = () =>
      this.getFileContext(name, mode, file).catch((error: unknown) => this.exportFailed(error));
    await this.toasts.present(withTitle('Report successfully generated', title), [
      { text: 'Dismiss', role: 'cancel' },
      { text: mode === 'open' ? 'Open' : 'Download', handler: () => void deliver() },
    ]);
  }

  async exportFailed(error: unknown) {
    if (isSessionOver(error)) return;
    console.error('The export failed', error);
    if (isCodeMissing(error)) return showCodeLoadError(this.utility, error);
    await this.utility.displayErrorAlert(failureText(error));
  }

  private showNoticeIfSlow(signal: AbortSignal) {
    let notice: Promise<HTMLIonToastElement> | undefined;
    const timer = setTimeout(
      () => (notice = signal.aborted ? undefined : this.showBusyNotice()),
      NOTICE_DELAY,
    );
    return {
      end: () => {
        clearTimeout(timer);
        void notice?.then((toast) => toast.dismiss());
      },
    };
  }

  showBusyNotice(more: ToastButton[] = [], title = '') {
    const dismiss = { text: 'Dismiss', role: 'cancel' };
    return this.toasts.present(withTitle('Generating export file...', title), [dismiss, ...more]);
  }
}

/** Adds a title to the message, because several exports may be running at the same time. */
function withTitle(text: string, title: string) {
  return title ? `${text}\n${title}` : text;
}

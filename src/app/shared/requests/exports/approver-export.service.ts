/*
 * Exports the approver's requests, either as a list or one at a time. Each export first settles
 * the format, then hands the export service a function that builds the PDF together with rows for
 * a spreadsheet. List exports look up the users' pictures before the table is made, because the
 * table names them only by key. They also watch for a logout during the slow steps, so that no
 * list is exported after the session in which it was requested.
 */
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { RequestCategory } from '../../../core/api/approver/approver-state';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { ApproverRequest } from '../../../core/api/approver/request-record';
import { logoutSignal } from '../../../core/events/logout-signal';
import { mapInSteps } from '../../../core/export/yield-to-browser';
import { ExportService, type ExportMode } from '../../../core/export/export.service';
import { pdfTable } from '../../../core/export/pdf-table';
import { showError } from '../../../core/feedback/show-error';
import { UtilityService } from '../../../core/feedback/utility.service';
import { UserService } from '../../../core/people/user.service';
import { recordFileName } from './record-document';
import { listDocument } from './list-document';
import { RequestDocument } from './request-document';
import { listColumns, listTitle, sheetRow } from './request-list-export';

@Service()
export class ApproverExportService {
  private readonly approverService = inject(ApproverService);
  private readonly document = inject(RequestDocument);
  private readonly userService = inject(UserService);
  private readonly exportService = inject(ExportService);
  private readonly utility = inject(UtilityService);
  private readonly untilLogout = logoutSignal();

  /** Lets the user select a format, and then exports all requests that match the inbox filter. */
  async exportInbox(categories: readonly RequestCategory[]) {
    // The signal is taken before the first wait. A logout while the person chooses a format or
    // while the requests load therefore stops the export.
    const signal = this.untilLogout();
    const mode = await this.exportService.chooseExportMode();
    if (!mode) return;
    const asked = firstValueFrom(this.approverService.getAllRequests());
    // A failed load is reported here, and the check below then skips the export because there are
    // no requests.
    const requests = await asked.catch((error) => showError(this.utility, error));
    if (requests && !signal.aborted) await this.handleListExportAction(mode, requests, categories);
  }

  async handleListExportAction(
    mode: ExportMode,
    requests: readonly ApproverRequest[],
    categories: readonly RequestCategory[],
  ) {
    const title = listTitle(this.approverService.approverFilterMetadata(), categories);
    // This method can be called without exportInbox, so it takes a signal of its own to cover the
    // preparation of the rows.
    const signal = this.untilLogout();
    // Rows are needed only for the report, and a long list is converted in steps so that the
    // browser can respond in between. Other modes get an empty sheet and build their content
    // through the function below.
    const values = mode === 'report' ? await mapInSteps(requests, sheetRow) : [];
    if (signal.aborted) return;
    // The PDF definition is passed as a function, so loading pictures and laying out the table
    // wait until the export service asks for them.
    await this.exportService.handleExportContext(
      mode,
      () => this.getListDocumentDefinition(requests, categories),
      title,
      [{ wb: 'Requests', values }],
    );
  }

  async getListDocumentDefinition(
    requests: readonly ApproverRequest[],
    categories: readonly RequestCategory[],
  ) {
    const title = listTitle(this.approverService.approverFilterMetadata(), categories);
    // Both people of each request are collected, so a user appears in this list once per request,
    // and a request without a target user contributes undefined.
    const people = await this.userService.picturesOf(
      requests.flatMap(({ submittingUser, targetUser }) => [submittingUser, targetUser]),
    );
    // The same pictures go to the table and to the document. If they differed, the table could
    // refer to an image key that the document doesn't contain.
    const table = await this.getApproverListObject(requests, people);
    return listDocument(title, 'ar-header.png', table, people);
  }

  /**
   * Lets the user select a format, and then exports one request with the data that its page has
   * loaded.
   */
  async exportRequest(...shown: Parameters<RequestDocument['getDetailDocumentDefinition']>) {
    const mode = await this.exportService.chooseExportMode();
    if (!mode) return;
    const [request] = shown;
    // An empty name is skipped like a missing one. A request with the name "", no friendly type
    // name and the id 7 is exported under "7".
    const name = request.name || request.typeFriendlyName || String(request.id);
    // The expiration date is added to the row that the list export uses, so a single request has
    // this column in addition.
    const row = { ...sheetRow(request), 'End Date/Expiration Date': request.accountExpirationDate };
    // The people get sheets of their own with one row each. A missing person leaves the sheet
    // without rows but doesn't remove it.
    await this.exportService.handleExportContext(
      mode,
      () => this.getDetailDocumentDefinition(...shown),
      recordFileName(name),
      [
        { wb: 'Requests', values: [row] },
        { wb: 'Submitting User', values: request.submittingUser ? [request.submittingUser] : [] },
        { wb: 'Target User', values: request.targetUser ? [request.targetUser] : [] },
      ],
    );
  }

  /**
   * The parameters are taken from RequestDocument, so a change to its signature shows up at the
   * callers of this method when compiling.
   */
  getDetailDocumentDefinition(
    ...request: Parameters<RequestDocument['getDetailDocumentDefinition']>
  ) {
    return this.document.getDetailDocumentDefinition(...request);
  }

  getRequestTypeImage(request: ApproverRequest) {
    return this.document.getRequestTypeImage(request);
  }

  /**
   * Returns a table of requests for a PDF. The table refers to the images in `pictures` by their
   * keys, so the caller must add them to the PDF.
   */
  getApproverListObject(
    requests: readonly ApproverRequest[],
    pictures = this.userService.userPictures(),
  ) {
    // Without an argument, the pictures that the user service currently holds are used, and
    // nothing is loaded here.
    return pdfTable(requests, listColumns(pictures), [5, 20, 0, 20]);
  }
}

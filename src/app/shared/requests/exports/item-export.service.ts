/*
 * Exports one work item or assignment as a PDF or as spreadsheet rows. After the format is chosen,
 * the risk score is loaded, because both the rows and the PDF use it. The rows are made at once,
 * while the PDF is described by a function that the export service can call. That description
 * first collects the pictures of everybody involved and then puts together a summary and the
 * sections. Data that the page hasn't loaded is treated as empty, so an export can start early.
 */
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { RequestForm, RolePrivilege } from '../../../core/api/approver/request-details';
import type { FulfilmentRequest, RequestUser } from '../../../core/api/approver/request-record';
import { logoutSignal } from '../../../core/events/logout-signal';
import { ExportService } from '../../../core/export/export.service';
import type { PdfBlock, PdfDocument } from '../../../core/export/pdf-document';
import { withLabel } from '../../../core/export/pdf-table';
import { UserService } from '../../../core/people/user.service';
import { personKey } from '../../../core/session/access-token';
import { UserSummaryAuthType } from '../../../core/constants/user-summary-auth-type';
import { UserSummaryService } from '../../people/card/user-summary.service';
import { accountOf } from '../../people/person-name';
import {
  datesAndReason,
  descriptionAndResource,
  formSection,
  recordDocument,
  recordFileName,
  section,
  nextToPicture,
  type ResourceData,
} from './record-document';
import {
  getApproverObject,
  getRolePrivilegesObject,
  getWorkflowsObject,
  type RouteStep,
} from './request-tables';
import { withPlainDescriptions } from '../rows/item-display-values';

/** Work item or assignment, with the data that its page has loaded so far. */
export interface ItemExportData {
  request: FulfilmentRequest;
  /** Icon of the request type: a file name under assets/images/svg/main-menu/. */
  typeImage: string;
  /**
   * The optional fields may still be undefined when the export starts. Lists then count as empty,
   * and the item is exported with what is there.
   */
  privilege?: ResourceData;
  workflows?: readonly RouteStep[];
  roleData?: readonly RolePrivilege[];
  formData?: RequestForm;
}

@Service()
export class ItemExportService {
  private readonly exportService = inject(ExportService);
  private readonly summaries = inject(UserSummaryService);
  private readonly userService = inject(UserService);
  private readonly untilLogout = logoutSignal();

  /** Lets the user select a format, and then exports the item. */
  async exportItem(item: ItemExportData) {
    // Taken before the first wait, so a logout during the choice of format or the loading of the
    // risk score ends the export.
    const signal = this.untilLogout();
    const mode = await this.exportService.chooseExportMode();
    if (!mode) return;
    // A failure gives undefined instead of an error, so a missing score never prevents the export.
    const riskScore = await this.riskOf(item.request.targetUser);
    if (signal.aborted) return;
    // The rows get plain descriptions, whereas the PDF function below receives the item as it came
    // from the page.
    const exported = withPlainDescriptions(item.request);
    const { submittingUser, targetUser, agData } = exported;
    // The score becomes a property only if it is known, so an unknown one doesn't add a field
    // without a value. The comparison with undefined keeps a score of 0.
    const request = { ...exported, ...(riskScore !== undefined && { riskScore }) };
    // The file is named after the first of name, request type and id that isn't empty. Each
    // related record gets a sheet with one row, or with none if the record is missing.
    await this.exportService.handleExportContext(
      mode,
      () => this.getDocumentDefinition(item, riskScore),
      recordFileName(request.name || request.requestTypeFriendlyName || `${request.requestId}`),
      [
        { wb: 'Requests', values: [request] },
        ...[
          { wb: 'Submitting User', record: submittingUser },
          { wb: 'Target User', record: targetUser },
          { wb: 'AG variables', record: agData },
        ].map(({ wb, record }) => ({ wb, values: record ? [record] : [] })),
      ],
    );
  }

  /**
   * Builds the PDF definition from the item alone, apart from the pictures, which it loads itself.
   * The risk score is passed in because it isn't part of the item.
   */
  async getDocumentDefinition(
    { request, typeImage, privilege, workflows = [], roleData = [], formData }: ItemExportData,
    riskScore?: number,
  ): Promise<PdfDocument> {
    const { submittingUser, targetUser, agData } = request;
    const name = request.name ?? '';
    // The approvers of the workflow are included, since the workflow table below looks up their
    // pictures in the same collection. Their fields are renamed to the domain and userId that the
    // lookup expects, with an empty domain if there is none.
    const people = await this.userService.picturesOf([
      submittingUser,
      targetUser,
      ...workflows.map(({ approverDomain = '', approverUserId }) => ({
        domain: approverDomain,
        userId: approverUserId,
      })),
    ]);
    const person = (user: RequestUser, top: number, lines: PdfBlock['stack'] = []) => {
      // The key must be built in the same way as the keys of the loaded pictures. If there is no
      // picture under it, the image named "neutral" is used, so the document never refers to an
      // absent one.
      const key = personKey(user.domain, user.userId);
      return nextToPicture(people[key] ? key : 'neutral', 40, lines, [5, top, 0, 0]);
    };

    // The presence of assignment data decides the header image, the campaign line and the project
    // section together. People and sections that are missing are spread as empty arrays, which
    // leaves no gap in the content. The sections are awaited one after the other, in the order in
    // which they are printed.
    return recordDocument({
      name,
      typeImage,
      headerImage: agData ? 'ag-header.png' : 'ar-header.png',
      summary: [
        { text: name, style: 'name' },
        withLabel('Request Type', request.requestTypeFriendlyName),
        withLabel('Action type', request.actionDisplayText),
        ...datesAndReason(request),
        ...(agData ? [withLabel('Campaign Name', agData.projectName)] : []),
        ...descriptionAndResource(request.description, privilege),
      ],
      content: [
        ...(submittingUser
          ? [
              person(submittingUser, 20, [
                { text: 'Submitting User:', bold: true },
                withLabel('Account', submittingUser.userId),
                ...nameAndEmail(submittingUser),
              ]),
            ]
          : []),
        ...(targetUser
          ? [
              person(targetUser, 15, [
                { text: 'Target User:', bold: true },
                ...nameAndEmail(targetUser),
                withLabel('Account', accountOf(targetUser)),
                ...(riskScore
                  ? [{ text: `Risk: ${riskScore}`, bold: true, color: riskColor(riskScore) }]
                  : []),
              ]),
            ]
          : []),
        ...(await section('Workflow Users', workflows, (rows) => getWorkflowsObject(rows, people))),
        ...(await section('Role Privileges', roleData, getRolePrivilegesObject)),
        ...(await formSection(formData)),
        ...(await section('Project', agData ? [{ agData }] : [], getApproverObject)),
      ],
      people,
    });
  }

  /**
   * Loads the risk score that the user's card on the page shows. Returns undefined if the score
   * can't be loaded.
   */
  private riskOf(user: RequestUser | undefined) {
    // Without both a domain and a user id, nothing is requested. The caller awaits the result, so
    // a plain undefined works as well as a promise.
    if (!user?.domain || !user.userId) return undefined;
    const asked = this.summaries.getRisk(UserSummaryAuthType.APPROVER, user);
    // The default value covers a source that completes without a value, for which firstValueFrom
    // would otherwise reject. The catch covers a failed request.
    return firstValueFrom(asked, { defaultValue: undefined }).catch(() => undefined);
  }
}

/**
 * Shared by both people so that these lines look the same. The account line stays with the
 * callers, which place and format it differently.
 */
function nameAndEmail({ displayName, email }: RequestUser) {
  return [withLabel('Name', displayName), withLabel('Email', email)];
}

/**
 * Returns the color for a risk score in a PDF, which has a white background. An unknown score
 * counts as high.
 */
export function riskColor(score = Infinity) {
  // Green ends just below 33, and yellow includes both 33 and 75. A missing score becomes
  // Infinity, which fails both comparisons and so ends in red, like 76.
  if (score < 33) return '#2A8332';
  return score <= 75 ? '#ffce00' : '#f04141';
}

import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { Assignment } from '../core/api/governance/assignment';
import { ExportService } from '../core/export/export.service';
import type { PdfBlock, PdfContent, PdfDocument } from '../core/export/pdf-document';
import { withLabel } from '../core/export/pdf-table';
import { plainText } from '../core/formats/plain-text';
import { UserService } from '../core/people/user.service';
import { personKey } from '../core/session/access-token';
import { decisionNames } from '../core/constants/assignment-decisions';
import { UserSummaryAuthType } from '../core/constants/user-summary-auth-type';
import { UserSummaryService } from '../shared/people/card/user-summary.service';
import { accountOf } from '../shared/people/person-name';
import {
  holderOf,
  requesterOf,
  type AssignmentPerson,
} from '../shared/requests/rows/assignment-people';
import { riskColor } from '../shared/requests/exports/item-export.service';
import { recordDocument, section, nextToPicture } from '../shared/requests/exports/record-document';
import { getApproverObject } from '../shared/requests/exports/request-tables';

/** Exports one assignment of the access-governance server as a PDF or a workbook. */
@Service()
export class AssignmentExportService {
  private readonly exports = inject(ExportService);
  private readonly people = inject(UserSummaryService);
  private readonly users = inject(UserService);

  async openExportSheet(assignment: Assignment) {
    const mode = await this.exports.chooseExportMode();
    if (!mode) return;
    const { entitlement, user, campaign } = assignment;
    const { campaignTemplate } = campaign;
    const requester = requesterOf(assignment);
    await this.exports.handleExportContext(
      mode,
      () => this.getDocumentDefinition(assignment),
      `${nameOf(assignment).replace(' ', '_')}_ag`,
      [
        { wb: 'Requests', values: [entitlement] },
        { wb: 'Target User', values: user ? [user] : [] },
        {
          wb: 'AG variables',
          values: [{ ...campaignTemplate, description: plainText(campaignTemplate.description) }],
        },
        { wb: 'Submitting User', values: requester ? [requester] : [] },
      ],
    );
  }

  private async getDocumentDefinition(assignment: Assignment): Promise<PdfDocument> {
    const { campaign, isAuditorDecision, lastDecisionType, request } = assignment;
    const { name, description } = campaign.campaignTemplate;
    const [requester, assignmentUser] = [requesterOf(assignment), holderOf(assignment)];
    const people = await this.users.picturesOf([assignmentUser, requester]);
    const personSection = (
      title: string,
      { domain, userId }: AssignmentPerson,
      lines: PdfContent[],
      top: number,
    ) => {
      const key = personKey(domain, userId);
      const picture = domain && userId ? (people[key] ? key : 'neutral') : 'type';
      return nextToPicture(picture, 40, [{ text: title, bold: true }, ...lines], [5, top, 0, 0]);
    };

    const content: PdfBlock[] = [];
    if (requester) {
      const lines = [
        withLabel('Account', requester.userId),
        withLabel('Name', requester.displayName),
        withLabel('Email', requester.email),
      ];
      content.push(personSection('Submitting User:', requester, lines, 20));
    }
    if (assignmentUser) {
      const lines = [
        withLabel('Name', assignmentUser.displayName),
        withLabel('Email', assignmentUser.email),
        withLabel('Account', accountOf(assignmentUser)),
        ...(await this.riskOf(assignmentUser)),
      ];
      content.push(personSection('Target User:', assignmentUser, lines, 15));
    }
    const agData = {
      projectName: name,
      projectDescription: description ?? undefined,
      dateCompleted: campaign.snapshotDate ?? undefined,
      projectEndDate: campaign.endDate,
      isAuditorAssignment: !!isAuditorDecision,
    };
    content.push(...(await section('Project', [{ agData }], getApproverObject)));

    return recordDocument({
      name: nameOf(assignment),
      typeImage: 'review-campaigns.svg',
      headerImage: 'ag-header.png',
      summary: [
        { text: nameOf(assignment), style: 'name' },
        withLabel('Action type', decisionNames(lastDecisionType)?.longName),
        request ? withLabel('Reason', request.requestJustification) : ' ',
        withLabel('Campaign Name', name),
      ],
      content,
      people,
      subject: 'Access Governance - Assignment',
      keywords: 'Access Governance - Quillon',
    });
  }

  /** Returns a line with the user's risk score, or an empty array if the score is unknown. */
  private async riskOf(person: AssignmentPerson): Promise<PdfContent[]> {
    if (!person.domain || !person.userId) return [];
    const riskRequest = this.people.getRisk(UserSummaryAuthType.APPROVER, person);
    const score = await firstValueFrom(riskRequest);
    if (!score) return [];
    return [{ text: `Risk: ${score}`, bold: true, color: riskColor(score) }];
  }
}

function nameOf({ entitlement }: Assignment) {
  return entitlement.name || 'Assignment';
}

import type { Assignment } from '../core/api/governance/assignment';
import { withLabel } from '../core/export/pdf-table';
import {
  holderOf,
  requesterOf,
  type AssignmentPerson,
} from '../shared/requests/rows/assignment-people';
import type { ListOnPaper } from '../shared/requests/exports/item-list-export.service';
import type { AssignmentFilter } from './assignment-filter';

interface ExportRow {
  assignment: Assignment;
  submittingUser?: AssignmentPerson;
  targetUser?: AssignmentPerson;
}

/** What the filter lets through: how it is called, its rows in a document, and its records in a workbook. */
export function assignmentListExport(
  assignments: readonly Assignment[],
  { agTypeFilter, isFlagView }: AssignmentFilter,
): [ListOnPaper<ExportRow>, ExportRow[], object[]] {
  const kind = agTypeFilter + (isFlagView ? ' (Only flagged)' : '');
  return [
    {
      title: `Access Governance - Assignments/ ${kind}`,
      fileName: `Quillon Access Certification Campaign - ${kind}`,
      modulePicture: 'ag-header.png',
      columns: [
        ['Campaign', ({ assignment }) => assignment.campaign.campaignTemplate.name],
        ['Requested/Attested Item', ({ assignment }) => assignment.entitlement.name],
      ],
    },
    assignments.map((assignment) => ({
      assignment,
      submittingUser: requesterOf(assignment),
      targetUser: withoutUnknownName(holderOf(assignment)),
    })),
    assignments.map(toWorkbookRecord),
  ];
}

/** Without a user id nothing but the address tells who it is. */
function withoutUnknownName(person: AssignmentPerson | undefined) {
  return person && !person.userId ? { ...person, domain: '', displayName: '' } : person;
}

/** As the server sends it. Records without a name of their own, which would be empty cells, are put in words. */
function toWorkbookRecord({
  campaign,
  request,
  flags,
  connectorAttributes,
  ...record
}: Assignment) {
  return {
    ...record,
    campaign: campaign.campaignTemplate.name,
    request: request?.requestingUserDisplayName,
    flags: [flags?.read && 'read', flags?.flagged && 'flagged'].filter(Boolean).join(', '),
    connectorAttributes: connectorAttributes
      ?.map(({ attributeName, attributeValue }) => withLabel(attributeName, attributeValue))
      .join(', '),
  };
}

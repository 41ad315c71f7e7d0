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

/** Returns the layout and the rows of the PDF, and the records for the workbook. */
export function assignmentListExport(
  assignments: readonly Assignment[],
  { agTypeFilter, onlyFlagged }: AssignmentFilter,
): [ListOnPaper<ExportRow>, ExportRow[], object[]] {
  const kind = agTypeFilter + (onlyFlagged ? ' (Only flagged)' : '');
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

/**
 * If the user has no ID, removes the domain and the name. Without an ID, only the email address
 * identifies the user.
 */
function withoutUnknownName(person: AssignmentPerson | undefined) {
  return person && !person.userId ? { ...person, domain: '', displayName: '' } : person;
}

/**
 * Converts an assignment to a record for the workbook. The workbook displays only the `name` of a
 * nested object. Nested objects without a name are converted to text, because their cells would
 * otherwise be empty.
 */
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

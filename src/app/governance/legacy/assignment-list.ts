import { inject } from '@angular/core';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { GrantorAgFilterMetadata } from '../../core/api/approver/grantor-ag-filter';
import { RequestFields } from '../../core/constants/request-types';
import { WorkList } from '../../shared/requests/lists/work-list';
import { withDeadline } from './with-deadline';

interface BulkPageOptions {
  fields: string;
  extraFilter: () => Partial<GrantorAgFilterMetadata>;
}

/**
 * Creates the list of the user's assignments on the main server. It's used by the list page and the
 * bulk-decision page. If both have the same filter, the rows are loaded only once.
 */
export function assignmentList(bulkPage?: BulkPageOptions) {
  const approverService = inject(ApproverService);
  const fields = bulkPage?.fields ?? RequestFields.JoinedRequiredParams;
  return new WorkList({
    load: (filter, showLoader) => approverService.getAgAssignments(fields, showLoader, filter),
    // Only the bulk-decision page displays distant future deadlines in years, such as "2 years to
    // go". The list page displays "24 months to go".
    prepare: (row) => withDeadline(row, bulkPage ? 'standard' : 'list'),
    sharedRows: bulkPage ? 'read' : 'readAndWrite',
    extraFilter: bulkPage?.extraFilter,
  });
}

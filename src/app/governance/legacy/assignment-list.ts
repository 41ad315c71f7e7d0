import { inject } from '@angular/core';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { GrantorAgFilterMetadata } from '../../core/api/approver/grantor-ag-filter';
import { RequestFields } from '../../core/constants/request-types';
import { WorkList } from '../../shared/requests/lists/work-list';
import { withDeadline } from './shown-assignment';

interface BulkPageOptions {
  fields: string;
  extraFilter: () => Partial<GrantorAgFilterMetadata>;
}

/**
 * Loads the user's assignments from the main server. If the filter hasn't changed, the
 * bulk-decision page uses the rows that the list page has already loaded.
 */
export function assignmentList(bulkPage?: BulkPageOptions) {
  const approverService = inject(ApproverService);
  const fields = bulkPage?.fields ?? RequestFields.JoinedRequiredParams;
  return new WorkList({
    load: (filter, showLoader) => approverService.getAgAssignments(fields, showLoader, filter),
    // The list page and the bulk-decision page round deadlines differently.
    prepare: (row) => withDeadline(row, bulkPage ? 'standard' : 'list'),
    sharedRows: bulkPage ? 'read' : 'readAndWrite',
    extraFilter: bulkPage?.extraFilter,
  });
}

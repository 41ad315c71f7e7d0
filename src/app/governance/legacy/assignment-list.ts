import { inject } from '@angular/core';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { GrantorAgFilterMetadata } from '../../core/api/approver/grantor-ag-filter';
import { RequestFields } from '../../core/constants/request-types';
import { WorkList } from '../../shared/requests/lists/work-list';
import { withDeadline } from './shown-assignment';

interface BulkPageOptions {
  fields: string;
  within: () => Partial<GrantorAgFilterMetadata>;
}

/**
 * The assignments that wait for the person. The page of many goes on with what the list has loaded, if that is of its
 * campaign.
 */
export function assignmentList(bulkPage?: BulkPageOptions) {
  const approverService = inject(ApproverService);
  const fields = bulkPage?.fields ?? RequestFields.JoinedRequiredParams;
  return new WorkList({
    load: (filter, showLoader) => approverService.getAgAssignments(fields, showLoader, filter),
    // Both pages word the same deadline differently.
    prepare: (row) => withDeadline(row, bulkPage ? 'standard' : 'list'),
    memory: bulkPage ? 'taken' : 'left',
    extraFilter: bulkPage?.within,
  });
}

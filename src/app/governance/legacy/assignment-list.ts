import { inject } from '@angular/core';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { GrantorAgFilterMetadata } from '../../core/api/approver/grantor-ag-filter';
import { RequestFields } from '../../core/constants/request-types';
import { WorkList } from '../../shared/requests/lists/work-list';
import { shownAssignment } from './shown-assignment';

interface PageOfMany {
  fields: string;
  within: () => Partial<GrantorAgFilterMetadata>;
}

/**
 * The assignments that wait for the person. The page of many goes on with what the list has loaded, if that is of its
 * campaign.
 */
export function assignmentList(many?: PageOfMany) {
  const approverService = inject(ApproverService);
  const fields = many?.fields ?? RequestFields.JoinedRequiredParams;
  return new WorkList({
    load: (filter, showLoader) => approverService.getAgAssignments(fields, showLoader, filter),
    // Both pages word the same deadline differently.
    prepare: (row) => shownAssignment(row, many ? 'standard' : 'list'),
    memory: many ? 'taken' : 'left',
    within: many?.within,
  });
}

import { inject } from '@angular/core';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { GrantorAgFilterMetadata } from '../../core/api/approver/grantor-ag-filter';
import { RequestFields } from '../../core/vocabulary/request-types';
import type { DeadlineVariant } from '../../shared/dates/deadline';
import { WorkList } from '../../shared/requests/lists/work-list';
import { shownAssignment } from './shown-assignment';

interface PageOfList {
  /** The list and the page of many word the same deadline differently. */
  deadline: DeadlineVariant;
  fields?: string;
  memory: 'left' | 'taken';
  hasOverlay?: boolean;
  within?: () => Partial<GrantorAgFilterMetadata>;
}

/**
 * The assignments that wait for the person. The page of many goes on with what the list has loaded, if that is of its
 * campaign.
 */
export function assignmentList({
  deadline,
  fields = RequestFields.JoinedRequiredParams,
  ...rest
}: PageOfList) {
  const approverService = inject(ApproverService);
  return new WorkList({
    load: (filter, showLoader) => approverService.getAgAssignments(fields, showLoader, filter),
    prepare: (row) => shownAssignment(row, deadline),
    ...rest,
  });
}

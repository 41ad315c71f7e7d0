import type { DecisionKey } from '../../core/api/approver/request-decisions';
import type { AgData, FulfilmentRequest } from '../../core/api/approver/request-record';
import { handOver } from '../../core/storage/hand-over';
import { StorageKeys } from '../../core/vocabulary/storage-keys';
import type { ViewBy } from '../../shared/requests/views';

/** An access that a campaign of the main server asks about. */
export type OldAssignment = FulfilmentRequest & { agData: AgData };

/** What the list or a notification leaves for the page of one assignment. */
export interface OldAssignmentDetail {
  request: OldAssignment;
  isAdminMode: boolean;
  isAllowDurationChange?: boolean;
  selectedView?: ViewBy;
  /** Opens the dialog of this decision at once. */
  decisionType?: DecisionKey;
  fromNotification?: boolean;
}

export const oldAssignmentDetail = handOver<OldAssignmentDetail>(StorageKeys.APPROVER_DETAIL, {
  id: ({ request }) => request.requestId,
  backTo: '/ag/v2/assignments',
});

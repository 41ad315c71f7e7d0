import type { DecisionKey } from '../core/api/approver/request-decisions';
import type { ApproverRequest } from '../core/api/approver/request-record';
import { handOver } from '../core/storage/hand-over';
import { StorageKeys } from '../core/vocabulary/storage-keys';
import type { ViewBy } from '../shared/requests/lists/views';

/** What the inbox or a notification leaves for the page of one request. */
export interface ApproverDetail {
  request: ApproverRequest;
  isAdminMode: boolean;
  isAllowDurationChange?: boolean;
  selectedView?: ViewBy;
  /** Opens the dialog of this decision at once. */
  decisionType?: DecisionKey;
  fromNotification?: boolean;
}

export const approverDetail = handOver<ApproverDetail>(StorageKeys.APPROVER_DETAIL, {
  id: ({ request }) => request.id,
  backTo: '/approver/requests',
});

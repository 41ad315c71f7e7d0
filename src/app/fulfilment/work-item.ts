import type { ApproverSettings } from '../core/api/approver/approver-settings';
import type { DecisionKey } from '../core/api/approver/request-decisions';
import type { FulfilmentRequest } from '../core/api/approver/request-record';
import { handOver } from '../core/storage/hand-over';
import { StorageKeys } from '../core/vocabulary/storage-keys';
import type { ViewBy } from '../shared/requests/lists/views';

/** What the work queue or a notification leaves for the page of one item. */
export interface WorkItemDetail {
  request: FulfilmentRequest;
  isAdminMode: boolean;
  selectedView?: ViewBy;
  /** Opens the dialog of this decision at once. */
  decisionType?: DecisionKey;
  /** Those in use in the queue. Without them the page asks the server. */
  approverSettings?: ApproverSettings;
  fromNotification?: boolean;
}

/** A request may have several items, each for a privilege of its own. */
export function workItemAddress({ requestId, routableItemID }: FulfilmentRequest) {
  return ['/grantor/detail', requestId, routableItemID].filter(Boolean).join('/');
}

export const workItemDetail = handOver<WorkItemDetail>(StorageKeys.APPROVER_DETAIL, {
  // By the request's number alone nobody knows which of its items is meant.
  id: ({ request }) => (request.vondRequestType ? request.requestId : undefined),
  further: { privilege: ({ request }) => request.routableItemID },
  backTo: '/grantor/list?refresh=false',
});

import type { FulfilmentRequest } from '../core/api/approver/request-record';
import { storedRecord } from '../core/storage/stored-record';
import { StorageKeys } from '../core/constants/storage-keys';
import type { ApproverDetail } from '../shared/requests/lists/approver-detail';

export type WorkItemDetail = ApproverDetail<FulfilmentRequest>;

/**
 * Returns the URL of a work item's page. The URL contains the privilege ID, because a request may
 * have one item for each privilege.
 */
export function workItemUrl({ requestId, routableItemID }: FulfilmentRequest) {
  return ['/grantor/detail', requestId, routableItemID].filter(Boolean).join('/');
}

export const workItemDetail = storedRecord<WorkItemDetail>(StorageKeys.APPROVER_DETAIL, {
  // A request may have several work items of different types. A stored record without a
  // `vondRequestType` doesn't say which one it means, so it is ignored.
  id: ({ request }) => (request.vondRequestType ? request.requestId : undefined),
  extraParams: { privilege: ({ request }) => request.routableItemID },
  backTo: '/grantor/list?refresh=false',
});

import type { FulfilmentRequest } from '../core/api/approver/request-record';
import { storedRecord } from '../core/storage/stored-record';
import { StorageKeys } from '../core/constants/storage-keys';
import type { ApproverDetail } from '../shared/requests/lists/approver-detail';

export type WorkItemDetail = ApproverDetail<FulfilmentRequest>;

/** A request may have several items, each for a privilege of its own. */
export function workItemUrl({ requestId, routableItemID }: FulfilmentRequest) {
  return ['/grantor/detail', requestId, routableItemID].filter(Boolean).join('/');
}

export const workItemDetail = storedRecord<WorkItemDetail>(StorageKeys.APPROVER_DETAIL, {
  // By the request's number alone nobody knows which of its items is meant.
  id: ({ request }) => (request.vondRequestType ? request.requestId : undefined),
  extraParams: { privilege: ({ request }) => request.routableItemID },
  backTo: '/grantor/list?refresh=false',
});

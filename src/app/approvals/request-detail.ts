/*
 * Defines the stored record behind an approver's detail page, identified by the ID of its request
 * and linked to the request list.
 */
import type { ApproverRequest } from '../core/api/approver/request-record';
import { storedRecord } from '../core/storage/stored-record';
import { StorageKeys } from '../core/constants/storage-keys';
import type { ApproverDetail } from '../shared/requests/lists/approver-detail';

export const approverDetail = storedRecord<ApproverDetail<ApproverRequest>>(
  StorageKeys.APPROVER_DETAIL,
  { id: ({ request }) => request.id, backTo: '/approver/requests' },
);

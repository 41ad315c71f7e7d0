import type { AgData, FulfilmentRequest } from '../../core/api/approver/request-record';
import { storedRecord } from '../../core/storage/stored-record';
import { RequestKind } from '../../core/constants/request-types';
import { StorageKeys } from '../../core/constants/storage-keys';
import type { ApproverDetail } from '../../shared/requests/lists/approver-detail';

export const oldAssignmentDetail = storedRecord<ApproverDetail<FulfilmentRequest>>(
  StorageKeys.APPROVER_DETAIL,
  { id: ({ request }) => request.requestId, backTo: '/ag/v2/assignments' },
);

export type OldAssignment = FulfilmentRequest & { agData: AgData };

/** Returns whether the row is an assignment. The server may also list other requests. */
export function isAssignment(row: FulfilmentRequest): row is OldAssignment {
  return row.vondRequestType === RequestKind.AgAssignment && !!row.agData;
}

/**
 * Returns whether the row is an assignment without a task ID. A decision would then be sent with
 * the request's ID and apply to the request itself.
 */
export function hasNoTask({ vondRequestType, agData }: FulfilmentRequest) {
  return vondRequestType === RequestKind.AgAssignment && !agData;
}

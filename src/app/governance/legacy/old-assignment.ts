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

/** The server may list other requests beside the assignments. */
export function isAssignment(row: FulfilmentRequest): row is OldAssignment {
  return row.vondRequestType === RequestKind.AgAssignment && !!row.agData;
}

/** By the request's number the server would decide on the request itself. */
export function hasNoTask({ vondRequestType, agData }: FulfilmentRequest) {
  return vondRequestType === RequestKind.AgAssignment && !agData;
}

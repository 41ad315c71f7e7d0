/*
 * Tells assignments apart from other requests and defines the stored detail record, which is
 * identified by its request ID.
 */
import type { AgData, FulfilmentRequest } from '../../core/api/approver/request-record';
import { storedRecord } from '../../core/storage/stored-record';
import { RequestKind } from '../../core/constants/request-types';
import { StorageKeys } from '../../core/constants/storage-keys';
import type { ApproverDetail } from '../../shared/requests/lists/approver-detail';

export const legacyAssignmentDetail = storedRecord<ApproverDetail<FulfilmentRequest>>(
  StorageKeys.APPROVER_DETAIL,
  { id: ({ request }) => request.requestId, backTo: '/ag/v2/assignments' },
);

export type LegacyAssignment = FulfilmentRequest & { agData: AgData };

/** Returns whether the row is an assignment. The server's list can also contain other requests. */
export function isAssignment(row: FulfilmentRequest): row is LegacyAssignment {
  // Both checks are needed: a row of the right kind can lack agData, and callers read agData
  // without a further check once this returns true.
  return row.vondRequestType === RequestKind.AgAssignment && !!row.agData;
}

import type { RequestStatusRow } from '../../core/api/approver/request-record';
import { handOver } from '../../core/storage/hand-over';
import { StorageKeys } from '../../core/vocabulary/storage-keys';

export const STATUS_LIST = '/grantor/request-status';

/** The list's row, or the record of a notification, which has an `id` and perhaps no more. */
type Stored = Partial<RequestStatusRow> & { id?: number };

export const idOf = ({ requestId, id }: Stored) => requestId ?? id;

export const requestStatusDetail = handOver<Stored>(StorageKeys.REQUEST_STATUS_DETAIL, {
  id: idOf,
  backTo: STATUS_LIST,
});

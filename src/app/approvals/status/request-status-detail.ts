import type { RequestStatusRow } from '../../core/api/approver/request-record';
import { storedRecord } from '../../core/storage/stored-record';
import { StorageKeys } from '../../core/constants/storage-keys';
import type { StatusFilter } from './status-filter';

export const STATUS_LIST = '/grantor/request-status';

/** The list's row, or the record of a notification, which has an `id` and perhaps no more. */
export type StatusRecord = Partial<RequestStatusRow> & {
  id?: number;
  /** Where the row is from. */
  list?: StatusFilter;
};

export const statusRecordId = ({ requestId, id }: StatusRecord) => requestId ?? id;

export const requestStatusDetail = storedRecord<StatusRecord>(StorageKeys.REQUEST_STATUS_DETAIL, {
  id: statusRecordId,
  backTo: STATUS_LIST,
});

import type { RequestStatusRow } from '../../core/api/approver/request-record';
import { storedRecord } from '../../core/storage/stored-record';
import { StorageKeys } from '../../core/constants/storage-keys';
import type { StatusFilter } from './status-filter';

export const STATUS_LIST = '/approver/request-status';

/**
 * Row of the request-status list, or the record of a notification, which may contain only an `id`.
 */
export type StatusRecord = Partial<RequestStatusRow> & {
  id?: number;
  /** Filter of the list that contains the row. Undefined for notifications. */
  list?: StatusFilter;
};

export const statusRecordId = ({ requestId, id }: StatusRecord) => requestId ?? id;

export const requestStatusDetail = storedRecord<StatusRecord>(StorageKeys.REQUEST_STATUS_DETAIL, {
  id: statusRecordId,
  backTo: STATUS_LIST,
});

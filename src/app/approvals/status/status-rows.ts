import { map, of, switchMap, type Observable } from 'rxjs';
import type { ApproverService } from '../../core/api/approver/approver.service';
import type { RequestStatusRow } from '../../core/api/approver/request-record';
import type { StatusFilter } from './status-filter';

type RequestListApi = Pick<
  ApproverService,
  'getApproverRequestHistory' | 'getInProcessRequests' | 'getApproverAccessHistory'
>;

export function statusRows(
  api: RequestListApi,
  { statusType, isSubmitter, domain, userId }: StatusFilter,
  showLoader = true,
): Observable<RequestStatusRow[]> {
  if (statusType === 'reqHistory') {
    return api.getApproverRequestHistory(domain, userId, isSubmitter, showLoader);
  }
  const call =
    statusType === 'inProcess'
      ? api.getInProcessRequests(domain, userId, isSubmitter, showLoader)
      : api.getApproverAccessHistory(domain, userId, showLoader);
  // Newest requests come first. Rows with equal values keep this order when the page sorts them.
  return call.pipe(map((rows) => rows.toSorted((one, other) => other.requestId - one.requestId)));
}

/**
 * Loads the current version of a row. If the request is no longer in process, its row is loaded
 * from the request history. If no list contains the row, this function returns it unchanged.
 */
export function refreshRow<Row extends Partial<RequestStatusRow>>(
  api: RequestListApi,
  row: Row,
  list: StatusFilter,
): Observable<Partial<RequestStatusRow>> {
  return statusRows(api, list, false).pipe(
    switchMap((rows) => {
      const currentRow = rows.find((each) => isSameRow(each, row));
      if (currentRow || list.statusType !== 'inProcess') return of(currentRow ?? row);
      return refreshRow(api, row, { ...list, statusType: 'reqHistory' });
    }),
  );
}

/**
 * Compares several fields, because a request may have several rows, such as one for each privilege.
 */
function isSameRow(one: Partial<RequestStatusRow>, other: Partial<RequestStatusRow>) {
  return (['requestId', 'objectName', 'topLevelResource', 'targetUser'] as const).every(
    (name) => one[name] === other[name],
  );
}

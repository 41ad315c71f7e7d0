import { fillPath } from '../../http/fill-path';
import { ticketOptions } from '../../http/request-options';
import { ApiPaths } from '../../constants/api-paths';
import { GroupRequests } from './group-requests';
import { isWorkItem, type ApproverRequest, type FulfilmentRequest } from './request-record';

export type RequestMark = 'read' | 'un-read' | 'flag' | 'un-flag';

/** Fields by which the server identifies an inbox request. */
export type MarkedRequest = Pick<
  ApproverRequest,
  'id' | 'itemType' | 'privilegeId' | 'vondRequestType'
> & { type: number | string };

/**
 * Marks requests as read or flagged. The responses contain no data, and failures aren't reported to
 * the user.
 */
export class RequestMarks extends GroupRequests {
  /**
   * Marks a record of the legacy lists as read, unread, flagged or not flagged. If `isAg` is true,
   * the record is an access review.
   */
  changeRequestStatus(
    request: FulfilmentRequest,
    status: RequestMark,
    adminMode: boolean,
    isAg: boolean,
  ) {
    if (isAg && request.agData) {
      const { isAuditorAssignment, assignmentTaskId } = request.agData;
      const path = ApiPaths.REQUEST_STATUS.replace(/\?.*/, '').replace('{{is_ag}}', 'ag-item');
      const url = fillPath(path, {
        ag_type: isAuditorAssignment ? 'auditor' : 'reviewer',
        status_var: status,
        request_id: assignmentTaskId,
      });
      return this.http.post<unknown>(this.auth.baseUrl + url, {});
    }
    return this.mark(request.requestId, status, adminMode, {
      requestType: request.type,
      itemType: request.itemType,
      privilegeId: (isWorkItem(request) && request.privilegeId) || null,
      vondRequestType: request.vondRequestType,
    });
  }

  /**
   * Marks a request in the inbox or a work item as read, unread, flagged or not flagged. Unlike
   * `changeRequestStatus`, doesn't accept access reviews.
   */
  changeRequestStatusV2(request: MarkedRequest, status: RequestMark, adminMode: boolean) {
    return this.mark(request.id, status, adminMode, {
      requestType: request.type,
      itemType: request.itemType,
      privilegeId: request.privilegeId === 0 ? null : request.privilegeId,
      vondRequestType: request.vondRequestType,
    });
  }

  private mark(id: number, status: RequestMark, adminMode: boolean, body: object) {
    const path = ApiPaths.REQUEST_STATUS.replace('{{ag_type}}/', '').replace('{{is_ag}}/', '');
    const values = { status_var: status, request_id: id, isAdmin: adminMode };
    const url = this.auth.baseUrl + fillPath(path, values);
    return this.http.post<unknown>(url, body);
  }

  protected decisionOptions(ticketed: boolean, cc: boolean) {
    return ticketOptions(ticketed, this.auth, { cc });
  }
}

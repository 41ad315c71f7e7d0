import { fillPath } from '../../http/fill-path';
import { ticketOptions } from '../../http/request-options';
import { ApiPaths } from '../../constants/api-paths';
import { GroupRequests } from './group-requests';
import { isWorkItem, type ApproverRequest, type FulfilmentRequest } from './request-record';

export type RequestMark = 'read' | 'un-read' | 'flag' | 'un-flag';

/** By what the server knows a row of the inbox. */
export type MarkedRequest = Pick<
  ApproverRequest,
  'id' | 'itemType' | 'privilegeId' | 'vondRequestType'
> & { type: number | string };

/** Marks rows as read or flagged. The replies say nothing, and nobody is told where one doesn't come. */
export class RequestMarks extends GroupRequests {
  /** For rows of manual fulfilment and, with `isAg`, of access governance. */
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

  /** For rows of the inbox. */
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

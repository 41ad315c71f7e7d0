import type { ActionReply } from '../../http/outcome';
import type { DecodedUserData } from '../../session/access-token';
import { ApiPaths } from '../../constants/api-paths';
import { RequestKind } from '../../constants/request-types';
import { RequestMarks } from './request-marks';
import type { Evidence, FulfilmentRequest } from './request-record';

export type DecisionKey =
  | 'approve'
  | 'revoke'
  | 'deny'
  | 'reject'
  | 'allow'
  | 'accept'
  | 'reassign'
  | 'skip'
  | 'cancel'
  | 'remind'
  | 'recover'
  | 'reassigntoowner'
  | 'done';

export function decisionDraftKey({ id }: { id: number }) {
  return `Decision on request ${id}`;
}

/** Request body of a decision. Undefined fields aren't sent. */
export interface DecisionBody {
  requestId: number;
  decision: string;
  comment: string;
  adminMode: boolean;
  /**
   * Start and end of the granted access. If the start is null, access starts immediately. If a date
   * is an empty string, the requested date applies.
   */
  effectiveDate?: string | null;
  expiryDate?: string;
  /** Date on which the account is deleted after it has been disabled. */
  secondaryDate?: string;
  /** Domain and user ID, separated by a backslash. */
  reAssignToUserAndDomain?: string;
  GroupName?: string;
  isSensitive?: boolean;
  evidences?: Evidence[];
  approverDomain?: string;
  approverName?: string;
  isAuditorAssignment?: boolean;

  /** Details of the account or asset that a grantor hands over. */
  PrivilegeId?: number;
  AssetMake?: string;
  AssetModel?: string;
  AssetSerialNumber?: string;
  VirtualUserId?: string;
  VirtualPassword?: string;
  Notes?: string;
}

/**
 * Sends decisions on requests. Each page needs a different request body, so there is a method for
 * each page.
 */
export class RequestDecisions extends RequestMarks {
  /** Sends a decision that was made in the inbox. */
  performActionRequestsV2(requestId: number, body: DecisionBody, ticketed = true) {
    return this.decide(this.createUrl(ApiPaths.ACTION_RESULT, requestId), body, ticketed, false);
  }

  /** Sends a decision that was made in the list of legacy access reviews. */
  performActionRequests(
    isAg: boolean,
    request: FulfilmentRequest,
    decision: DecisionKey,
    adminMode: boolean,
    isAuditorAssignment: boolean | undefined,
    approver: DecodedUserData,
    ticketed = true,
  ) {
    const requestId = idOf(request, isAg);
    const body: DecisionBody = {
      requestId,
      decision,
      comment: request.comments ?? '',
      approverDomain: approver.UserPrimaryDomain,
      approverName: approver.UserId,
      adminMode,
      evidences: request.files,
      isSensitive: request.isSensitive,
      ...(isAg
        ? { ...reassignment(decision, request.domainUserId), isAuditorAssignment }
        : groupName(decision, request)),
    };
    return this.decide(this.createUrl(ApiPaths.ACTION_RESULT, requestId), body, ticketed, isAg);
  }

  /**
   * Sends a decision that was made on the detail page of a work item or of a legacy access review.
   */
  performActionRequestsWithDate(
    toGrantor: boolean,
    toRecipient: boolean,
    isAg: boolean,
    request: FulfilmentRequest,
    body: DecisionBody,
    ticketed = true,
  ) {
    const { decision } = body;
    const whole: DecisionBody = {
      ...body,
      ...reassignment(decision, request.domainUserId),
      ...groupName(decision, request),
      isSensitive: request.isSensitive,
      evidences: request.files,
    };
    return this.decide(
      this.pathOf(idOf(request, isAg), toGrantor, toRecipient),
      whole,
      ticketed && !toGrantor && !toRecipient,
      isAg,
    );
  }

  /** Sends a decision that was made on the detail page of an inbox request. */
  performActionRequestsWithDateV2(
    requestId: number,
    toGrantor: boolean,
    toRecipient: boolean,
    body: DecisionBody,
    ticketed = true,
  ) {
    return this.decide(
      this.pathOf(requestId, toGrantor, toRecipient),
      body,
      ticketed && !toGrantor && !toRecipient,
      false,
    );
  }

  /**
   * Sends one decision on several requests. The server either files them under one ticket or
   * returns a result for each request.
   */
  performMultipleActionRequests(
    requestIds: number[],
    decision: DecisionKey,
    comment: string,
    adminMode: boolean,
    evidences: Evidence[],
    isAg: boolean,
    isAuditorAssignment: boolean | undefined,
    isSensitive: boolean,
    reassignTo: string | undefined,
    approver: DecodedUserData,
    ticketed = true,
  ) {
    return this.http.post<
      Pick<ActionReply, 'ticketId'> | { requestId: number; responseCode: number }[]
    >(
      this.auth.baseUrl + ApiPaths.MULTIPLE_ACTION_RESULT,
      {
        requestIds,
        decision,
        comment,
        approverDomain: approver.UserPrimaryDomain,
        approverName: approver.UserId,
        evidences,
        adminMode,
        isSensitive,
        isAuditorAssignment: isAg ? isAuditorAssignment : undefined,
        ...reassignment(decision, reassignTo),
      },
      this.decisionOptions(ticketed, isAg),
    );
  }

  private pathOf(requestId: number, toGrantor: boolean, toRecipient: boolean) {
    if (toGrantor) return ApiPaths.GRANTOR_ACTION_RESULT;
    if (toRecipient) return ApiPaths.RECIPIENT_ACTION_RESULT;
    return this.createUrl(ApiPaths.ACTION_RESULT, requestId);
  }

  private decide(path: string, body: DecisionBody, ticketed: boolean, cc: boolean) {
    const options = this.decisionOptions(ticketed, cc);
    return this.http.post<ActionReply>(this.auth.baseUrl + path, body, options);
  }
}

function idOf({ requestId, agData }: FulfilmentRequest, isAg: boolean) {
  return (isAg && agData?.assignmentTaskId) || requestId;
}

function reassignment(decision: string, to: string | undefined): Partial<DecisionBody> {
  if (decision === 'reassigntoowner') return { effectiveDate: '', expiryDate: '' };
  return decision === 'reassign' ? { reAssignToUserAndDomain: to } : {};
}

function groupName(decision: string, request: FulfilmentRequest): Partial<DecisionBody> {
  const isChangeable =
    request.vondRequestType === RequestKind.CreateGroup && request.canOverrideGroupName;
  return decision === 'approve' && isChangeable
    ? { GroupName: request.groupName ?? undefined }
    : {};
}

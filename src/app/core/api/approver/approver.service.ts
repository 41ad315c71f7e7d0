import { Service } from '@angular/core';
import { RequestType } from '../../constants/request-types';
import type { ApproverSettings } from './approver-settings';
import { RequestDecisions } from './request-decisions';
import { approverTypeToImg, getActionTypeIcon, getActionTypeIconColor } from './request-pictures';
import { PrivilegeType, type FulfilmentRequest } from './request-record';

/**
 * Client for access requests on the main server (not the access-governance server): lists, details,
 * decisions, and marking requests as read or flagged. Each topic has its own base class, from
 * `ApproverState` to `RequestDecisions`.
 */
@Service()
export class ApproverService extends RequestDecisions {
  static readonly getActionTypeIcon = getActionTypeIcon;
  static readonly getActionTypeIconColor = getActionTypeIconColor;
  readonly approverTypeToImg = approverTypeToImg;

  /**
   * Returns whether a grantor may reject a request instead of fulfilling it. Requests for normal
   * privileges can't be rejected, because the system grants these privileges automatically.
   */
  grantorCanReject(
    { type, privilegeType }: Pick<FulfilmentRequest, 'type' | 'privilegeType'>,
    isAdminMode: boolean,
    settings: ApproverSettings,
  ) {
    const isCandidate =
      Number(type) === RequestType.ADD && Number(privilegeType) !== PrivilegeType.NORMAL;
    return (
      isCandidate &&
      (isAdminMode && settings.UserIsWorkflowAdmin
        ? settings.AllowGrantorRejectForWorkflowAdmin
        : settings.AllowGrantorReject)
    );
  }
}

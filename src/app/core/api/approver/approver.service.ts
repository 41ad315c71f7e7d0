import { Service } from '@angular/core';
import { RequestType } from '../../constants/request-types';
import type { ApproverSettings } from './approver-settings';
import { RequestDecisions } from './request-decisions';
import { approverTypeToImg, getActionTypeIcon, getActionTypeIconColor } from './request-pictures';
import { PrivilegeType, type FulfilmentRequest } from './request-record';

/**
 * The main server's requests: lists, one request and its sections, marks and decisions. Each topic has a
 * file of its own, from `approver-state` to `request-decisions`.
 */
@Service()
export class ApproverService extends RequestDecisions {
  static readonly getActionTypeIcon = getActionTypeIcon;
  static readonly getActionTypeIconColor = getActionTypeIconColor;
  readonly approverTypeToImg = approverTypeToImg;

  /** Whether a grantor may refuse to hand this over. Normal privileges are granted by the system itself. */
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

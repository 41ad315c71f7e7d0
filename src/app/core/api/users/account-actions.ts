/**
 * A lifecycle action on a user's accounts. Each page of the flow fills in some fields, and passes
 * the object to the next page.
 */
export class UserActionRequest {
  domain = '';
  userId = '';
  /**
   * True if an administrator carries out the action immediately, false if the action becomes a
   * request.
   */
  isAdmin = false;
  justification = '';
  reasonId?: number;
  /**
   * Scheduled time ("Sch") of the action. For a deletion, the account is only disabled at this
   * time. Empty means now.
   */
  mainSchDateTime = '';
  /**
   * Second scheduled date of some actions:
   * - Deletion: when the account is deleted. Empty means now.
   * - Rehire or transfer: the end date. Empty means never.
   */
  secSchDateTime = '';
  connectors: (string | number)[] = [];
  userGUID = '';
  /** The action for which this user was selected: the sub-module of its menu entry. */
  chosenFor?: string;
  /** Time at which the user was selected, in ms. */
  pickedAt?: number;
  /**
   * Steps that the signed-in user has completed since the selection. Each step is the last URL
   * segment of its page.
   */
  passed?: readonly string[];
}

/** Returns the part of the request body that enables or disables accounts. */
export function enabledStateBody(target: UserActionRequest, enable: boolean) {
  return {
    enable,
    disableTypeEnum: enable ? 0 : target.reasonId,
    useAsyncOperation: false,
    ...scheduleOf(target),
    connectorList: target.connectors,
  };
}

export function deleteBody(target: UserActionRequest) {
  return {
    disableTypeEnum: target.reasonId,
    scheduleDisable: !!target.mainSchDateTime,
    disableDateTime: target.mainSchDateTime,
    scheduleDelete: !!target.secSchDateTime,
    deleteDateTime: target.secSchDateTime,
    connectorList: target.connectors,
  };
}

/**
 * Returns the common fields of requests to enable, disable or delete accounts. The server expects
 * the spelling `targetUserid` here.
 */
export function accountRequest({ domain, userId, justification }: UserActionRequest) {
  return { targetDomain: domain, targetUserid: userId, justification };
}

/**
 * Returns the common fields of requests to change a profile or direct reports. The server expects
 * the spelling `targetUserId` here.
 */
export function profileRequest(target: UserActionRequest) {
  const { domain, userId, justification } = target;
  return {
    targetDomain: domain,
    targetUserId: userId,
    justification,
    ...scheduleOf(target),
  };
}

function scheduleOf({ mainSchDateTime }: UserActionRequest) {
  return {
    scheduledOperation: !!mainSchDateTime,
    scheduledOperationDateTime: mainSchDateTime,
  };
}

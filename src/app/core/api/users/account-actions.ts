/** One lifecycle action on somebody's accounts, filled step by step and carried from page to page. */
export class UserActionRequest {
  domain = '';
  userId = '';
  /** Done at once by an administrator, or else filed as a request. */
  isAdmin = false;
  justification = '';
  reasonId?: number;
  /** When the main operation happens; empty means now. */
  mainSchDateTime = '';
  /** Of a delete, when the account goes; of a rehire or transfer, when it ends. Empty means never. */
  secSchDateTime = '';
  connectors: (string | number)[] = [];
  userGUID = '';
  /** The sub-module of the action for which the person was chosen, and when. */
  chosenFor?: string;
  pickedAt?: number;
  /** The steps that were taken since, by the last part of their addresses. */
  passed?: readonly string[];
}

/** What an enable or disable asks for. */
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

/** The request around an enable, disable or delete. For these the servers expect `targetUserid`. */
export function accountRequest({ domain, userId, justification }: UserActionRequest) {
  return { targetDomain: domain, targetUserid: userId, justification };
}

/** The request around a change of profile or direct reports. For these they expect `targetUserId`. */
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

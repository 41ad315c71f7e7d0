/**
 * Values of a request's `status`. Only servers change the status, and they may use values that
 * aren't listed here.
 */
export const RequestStatus = {
  IN_PROGRESS: 0,
  APPROVED_AND_EXECUTED: 1,
  CANCELLED_BY_REQUESTER: 2,
  DENIED: 3,
  PAUSED: 4,
  CANCELLED_BY_ADMIN: 5,
  UNRESOLVED_APPROVER: 6,
  DELAYED: 7,
  APPROVED_BUT_SICK: 8,
  APPROVED_FUTURE_EXECUTION: 9,
  EXPIRED: 10,
  APPROVED_AND_HALF_EXECUTED_NOT_IMPLEMENTED: 11,
  APPROVED_EXECUTED_NOT_FULLY_GRANTED: 12,
  REJECTED_BY_GRANTOR: 13,
  NEVER_EXECUTED_DUE_TO_PARENT_EXPIRATION: 14,
  EXPIRATION_IN_PROGRESS: 15,
  WAITING_ON_CHILD_REQUESTS: 16,
  APPROVER_INACTIVITY_EXPIRED: 17,
  GRANTOR_INACTIVITY_EXPIRED: 18,
  RELOCATED: 19,
  CANCELLED_BY_TRANSFER: 20,
  CANCELLED_BY_AUTOMATED_APPROVER: 21,
} as const;
export type RequestStatus = (typeof RequestStatus)[keyof typeof RequestStatus];

/** Statuses of requests that can no longer be stopped. */
const completedStatuses: readonly (number | undefined)[] = [
  RequestStatus.APPROVED_AND_EXECUTED,
  RequestStatus.CANCELLED_BY_REQUESTER,
  RequestStatus.DENIED,
  RequestStatus.CANCELLED_BY_ADMIN,
  RequestStatus.EXPIRED,
  RequestStatus.CANCELLED_BY_TRANSFER,
  RequestStatus.CANCELLED_BY_AUTOMATED_APPROVER,
];

/** Statuses of requests that only workflow administrators can still deny or cancel. */
const adminOnlyStatuses: readonly (number | undefined)[] = [
  RequestStatus.APPROVED_FUTURE_EXECUTION,
  RequestStatus.REJECTED_BY_GRANTOR,
  RequestStatus.NEVER_EXECUTED_DUE_TO_PARENT_EXPIRATION,
  RequestStatus.APPROVER_INACTIVITY_EXPIRED,
  RequestStatus.GRANTOR_INACTIVITY_EXPIRED,
];

/** Returns whether the user can no longer decide on a request with this status. */
export function isCompletedStatus(status: number | undefined, isAdminMode: boolean) {
  return completedStatuses.includes(status) || (!isAdminMode && adminOnlyStatuses.includes(status));
}

/**
 * Module in which a user's summary is opened: account details, lifecycle management, requests, or
 * help desk. The summary shows the user's risk score only if that module has the permission to do
 * so.
 */
export const UserSummaryAuthType = { LW: 1, LCM: 2, APPROVER: 3, HD: 4 } as const;
export type UserSummaryAuthType = (typeof UserSummaryAuthType)[keyof typeof UserSummaryAuthType];

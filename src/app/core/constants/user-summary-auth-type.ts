/**
 * The module that displays a user's summary. Each module has its own permission to show the user's
 * risk.
 */
export const UserSummaryAuthType = { LW: 1, LCM: 2, APPROVER: 3, HD: 4 } as const;
export type UserSummaryAuthType = (typeof UserSummaryAuthType)[keyof typeof UserSummaryAuthType];

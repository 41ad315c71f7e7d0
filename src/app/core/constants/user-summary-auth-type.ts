/** Which module shows a person. Each has its own right to see their risk. */
export const UserSummaryAuthType = { LW: 1, LCM: 2, APPROVER: 3, HD: 4 } as const;
export type UserSummaryAuthType = (typeof UserSummaryAuthType)[keyof typeof UserSummaryAuthType];

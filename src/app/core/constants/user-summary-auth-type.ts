/**
 * Module in which a user's summary card is displayed. Determines which permission the server checks
 * before it returns the user's risk score.
 * - `LW`: Leavewell, a module without pages in this client
 * - `LCM`: lifecycle management
 * - `APPROVER`: requests and access reviews
 * - `HD`: help desk and password management
 */
export const UserSummaryAuthType = { LW: 1, LCM: 2, APPROVER: 3, HD: 4 } as const;
export type UserSummaryAuthType = (typeof UserSummaryAuthType)[keyof typeof UserSummaryAuthType];

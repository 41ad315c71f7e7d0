/** IDs of the modules, in the order of the side menu. */
export const ModuleId = {
  SINGLE_SIGN_ON: 0,
  APPROVER: 1,
  PASSWORD_MANAGEMENT: 4,
  HELP_DESK: 5,
  LIFECYCLE_MANAGEMENT: 7,
  GROUP_SELF_SERVICE: 3,
  ACCESS_GOVERNANCE: 2,
  LEAVEWELL: 6,
  REPORTING: 8,
  BRAMBLE: 9,
} as const;
export type ModuleId = (typeof ModuleId)[keyof typeof ModuleId];

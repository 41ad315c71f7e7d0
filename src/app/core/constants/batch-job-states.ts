/** Whether users can still be added to or removed from a batch password reset. */
export const LoadState = {
  OPEN_FOR_LOADING: 0,
  LOAD_COMPLETE: 1,
} as const;
export type LoadState = (typeof LoadState)[keyof typeof LoadState];

/** Progress of a batch password reset on the server. */
export const ExecutionState = {
  NOT_EXECUTED: 0,
  IS_EXECUTING: 1,
  EXECUTED: 2,
  QUEUED: 3,
} as const;
export type ExecutionState = (typeof ExecutionState)[keyof typeof ExecutionState];

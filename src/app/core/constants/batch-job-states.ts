/** Whether the list of people of a batch password reset may still change. */
export const LoadState = {
  OPEN_FOR_LOADING: 0,
  LOAD_COMPLETE: 1,
} as const;
export type LoadState = (typeof LoadState)[keyof typeof LoadState];

/** How far the server is with such a job. */
export const ExecutionState = {
  NOT_EXECUTED: 0,
  IS_EXECUTING: 1,
  EXECUTED: 2,
  QUEUED: 3,
} as const;
export type ExecutionState = (typeof ExecutionState)[keyof typeof ExecutionState];

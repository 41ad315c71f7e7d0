import { ExecutionState, LoadState } from '../../core/constants/batch-job-states';

export const JOB_LIST = '/hd/batch-password-reset';

export interface BatchJob {
  jobId: number;
  jobName: string;
  createdUtc: string;
  /** Some servers don't send this field. */
  creationDate?: string;
  numUsersLoaded: number;
  loadingStatus: LoadState;
  executionstatus: ExecutionState;
}

export interface BatchUserEntry {
  /** 0 until the server has stored the entry. */
  uniqueId: number;
  userDomain: string;
  userName: string;
  userPassword: string;
  resetMappedAccounts: boolean;
}

type Labels = Partial<Record<number, { label: string; color: string }>>;

const loadingStatusLabel: Labels = {
  [LoadState.OPEN_FOR_LOADING]: { label: 'Open for editing', color: 'primary' },
  [LoadState.LOAD_COMPLETE]: { label: 'Ready to execute', color: 'primary' },
};
const executionStatusLabel: Labels = {
  [ExecutionState.QUEUED]: { label: 'In execution queue', color: 'warning' },
  [ExecutionState.IS_EXECUTING]: { label: 'Execution processing', color: 'warning' },
  // The server doesn't report which of the new passwords the systems refused.
  [ExecutionState.EXECUTED]: {
    label: 'Finished. Some resets may have failed',
    color: 'primary',
  },
};

/**
 * Returns the label for the status of a job. Returns undefined if this version of the application
 * doesn't know the status.
 */
export function jobStatusLabel({ executionstatus, loadingStatus }: BatchJob) {
  return executionstatus === ExecutionState.NOT_EXECUTED
    ? loadingStatusLabel[loadingStatus]
    : executionStatusLabel[executionstatus];
}

export const sortTypeArray = [
  { value: 'creationDate', text: 'Creation Date' },
  { value: 'jobName', text: 'Name' },
  { value: 'executionstatus', text: 'Execution Status' },
  { value: 'loadingStatus', text: 'Loading Status' },
] as const;
export type JobSort = (typeof sortTypeArray)[number];

/**
 * Returns the jobs whose name contains the search text. Dates are sorted in descending order, and
 * all other columns in ascending order. Uppercase letters come before lowercase letters.
 */
export function batchJobList(jobs: readonly BatchJob[], search: string, sortBy: JobSort['value']) {
  const isByDate = sortBy === 'creationDate';
  const sortValue = (job: BatchJob) => job[sortBy] ?? (isByDate ? job.createdUtc : '');
  const compareAscending = (one: BatchJob, other: BatchJob) =>
    Number(sortValue(one) > sortValue(other)) - Number(sortValue(one) < sortValue(other));
  return jobs
    .filter(({ jobName }) => (jobName ?? '').toLowerCase().includes(search.toLowerCase()))
    .sort((one, other) => (isByDate ? compareAscending(other, one) : compareAscending(one, other)));
}

/*
 * Supplies sample data for the help desk: ready-made passwords, a log of past actions, and batch
 * jobs that reset passwords. Nothing is entered up front; `enter` is empty, and the data is made
 * from the person it's asked for. The log and the jobs go through `stateOfEach`, while the
 * passwords are built anew on each call.
 */
import { randomInt } from 'node:crypto';
import type { QuickResetPasswords } from '../../src/app/core/api/users/hd.service.ts';
import { ExecutionState, LoadState } from '../../src/app/core/constants/batch-job-states.ts';
import type { BatchJob, BatchUserEntry } from '../../src/app/help-desk/batch/batch-job.ts';
import { daysFromNow } from '../data/dates.ts';
import { stateOfEach } from '../data/people.ts';
import type { Person } from '../data/person.ts';

/** Called for every module. The help desk has no samples in the shared data. */
export default function enter() {}

/**
 * The upper bound of `randomInt` is exclusive, so the generated password contains one digit and
 * then a number from 10 to 99, and differs between calls. The others depend only on the person:
 * number 42 gives "Badge1042-5003". For iris.jung, the default password is empty.
 */
export function readyPasswordsOf({ userId, number }: Person): QuickResetPasswords {
  return {
    defaultPassword: userId === 'iris.jung' ? '' : 'Welcome-2027',
    generatedPassword: `k${randomInt(10)}Rl0-Quay-${randomInt(10, 100)}x`,
    personalPassword: `Badge${1000 + number}-5003`,
    personalPasswordDisplay: 'Badge no. + ZIP',
    userIdPassword: userId,
  };
}

/**
 * Without `by`, the users did it themselves; otherwise, it names the help desk member who acted.
 */
const sampleActions = [
  { by: undefined, description: 'Changed the password on HARBOR.' },
  { by: undefined, description: 'Verified their identity by SMS.' },
  { by: 'gail.hunt', description: 'Unlocked the account on HARBOR, Oracle OID and Google Apps.' },
  { by: undefined, description: 'Gave a wrong answer to a security question.' },
  { by: 'mia.nash', description: 'Reset the password, to be changed at the next logon.' },
];

/**
 * Returns the log entries of a user, newest first: 60 of the last year, and 3 that are older than
 * two years.
 */
export const activityOf = stateOfEach(({ domain, userId }) =>
  [...Array.from({ length: 60 }, (_, at) => 1 + at * 5.3), 800, 900, 1000].map((days, at) => {
    // The five actions repeat in turn over all 63 entries. The recent ones are 5.3 days apart,
    // from 1 day to about 314 days ago.
    const { by, description } = sampleActions[at % sampleActions.length];
    // Without a helper, the user's own domain and ID also stand in the admin fields.
    return {
      actionOccurred: daysFromNow(-days),
      ...{ adminDomain: by ? 'HARBOR' : domain, adminName: by ?? userId },
      ...{ userDomain: domain, userName: userId, description },
    };
  }),
);

/**
 * Leaves out the number of loaded users, which can be counted from `entries` and so can't disagree
 * with them.
 */
export interface Job extends Omit<BatchJob, 'numUsersLoaded'> {
  entries: BatchUserEntry[];
}

const { OPEN_FOR_LOADING, LOAD_COMPLETE } = LoadState;
/**
 * Each row holds the name, the age in days, the load state and the execution state. `as const`
 * keeps the rows as tuples, so `jobsOf` can destructure them with exact types. Only mia.nash gets
 * these jobs; their IDs run from 71 to 75. Entry IDs leave room for ten users per job: the third
 * user of the second job has 7101 + 10 + 2 = 7113.
 */
const sampleJobs = [
  ['Pilots, after the audit', 9, LOAD_COMPLETE, ExecutionState.IS_EXECUTING],
  ['night shift', 1, OPEN_FOR_LOADING, ExecutionState.NOT_EXECUTED],
  ['Summer interns', 30, LOAD_COMPLETE, ExecutionState.EXECUTED],
  ['Crane crew', 3, LOAD_COMPLETE, ExecutionState.NOT_EXECUTED],
  ['Visitor desk', 5, LOAD_COMPLETE, ExecutionState.QUEUED],
] as const;

/** Returns the batch password reset jobs of a user. To change them, modify the returned array. */
export const jobsOf = stateOfEach(({ userId }): Job[] =>
  (userId === 'mia.nash' ? sampleJobs : []).map(
    ([jobName, age, loadingStatus, executionstatus], at) => ({
      ...{ jobId: 71 + at, jobName, createdUtc: daysFromNow(-age), loadingStatus, executionstatus },
      entries: ['hugo.ivy', 'iris.jung', 'jon.kane'].map((userName, place) => ({
        ...{ uniqueId: 7101 + at * 10 + place, userDomain: 'HARBOR', userName },
        ...{ userPassword: `Tide-${at}${place}-Berth`, resetMappedAccounts: true },
      })),
    }),
  ),
);

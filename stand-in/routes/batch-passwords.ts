/*
 * Manages jobs that set new passwords for many users. A job is created open for loading, gets its
 * entries by upload, is closed for loading and is then executed once. `onJob` finds the job for
 * the routes that work on a single one, and their handlers change the job object in place. Upload,
 * removal and execution first check its state. Refusals are normal replies with a response code
 * and a message, not HTTP errors.
 */
import { ExecutionState, LoadState } from '../../src/app/core/constants/batch-job-states.ts';
import { JobType } from '../../src/app/core/constants/job-types.ts';
import { ReturnCode } from '../../src/app/core/constants/return-codes.ts';
import type { BatchJob, BatchUserEntry } from '../../src/app/help-desk/batch/batch-job.ts';
import type { BprService } from '../../src/app/help-desk/batch/bpr.service.ts';
import { findPerson, knownPerson } from '../data/people.ts';
import { setNewPasswordOnAll } from '../data/renewal.ts';
import { openRoute, route, type Call, type ReplyOf } from '../router.ts';
import { jobsOf, type Job } from '../samples/help-desk.ts';
import { nextId } from '../state.ts';
import { ticket } from '../tickets.ts';

const JOBS = '/vond/api/batch/passwordresetjob';

const done = { responseCode: ReturnCode.SUCCESS };
const refusal = (message: string) => ({ responseCode: ReturnCode.UNKNOWN_FAILURE, message });
const closed = refusal('The job is closed for loading.');

/**
 * This must give the stored array and not a copy, because the route that creates a job pushes to
 * it.
 */
const jobs = ({ userId }: Call) => jobsOf(knownPerson(userId));
const isOpen = (job: Job) => job.loadingStatus === LoadState.OPEN_FOR_LOADING;
/**
 * Replaces the entries by their number, so the job list and the status stay short. The entries
 * have a route of their own.
 */
const recordOf = ({ entries, ...job }: Job): BatchJob => ({
  ...job,
  numUsersLoaded: entries.length,
});
const personOf = ({ userDomain, userName }: BatchUserEntry) =>
  findPerson(`${userDomain}/${userName}`);

/**
 * Adds a route below a single job. The job is searched among those of the caller, so the ID of
 * another user's job gets the same refusal as an unknown one. On paths without `:entryId`, the
 * handler receives NaN for it.
 */
function onJob(
  method: string,
  path: string,
  answer: (job: Job, call: Call, entryId: number) => object,
) {
  return route(method, `${JOBS}/:jobId/${path}`, (call) => {
    const { jobId, entryId } = call.params as { jobId: string; entryId?: string };
    const job = jobs(call).find((each) => each.jobId === Number(jobId));
    return job ? answer(job, call, Number(entryId)) : refusal('There is no such job.');
  });
}

export default [
  route('GET', `${JOBS}/check`, () => done),
  route(
    'GET',
    `${JOBS}/listMyJobs`,
    (call) =>
      ({ ...done, jobList: jobs(call).map(recordOf) }) satisfies ReplyOf<
        BprService['getJobsOwnedByUser']
      >,
  ),
  route('POST', JOBS, (call) => {
    const { jobName } = call.body as { jobName: string };
    // Names must be unique only among the jobs of the same user.
    if (jobs(call).some((job) => job.jobName === jobName)) return refusal('Duplicate key.');
    const jobId = nextId();
    jobs(call).push({
      ...{ jobId, jobName, createdUtc: new Date().toISOString(), entries: [] },
      loadingStatus: LoadState.OPEN_FOR_LOADING,
      executionstatus: ExecutionState.NOT_EXECUTED,
    });
    return { ...done, jobId_Created: jobId } satisfies ReplyOf<BprService['createBatchJob']>;
  }),

  onJob('GET', 'status', (job) => ({ ...done, job: recordOf(job) })),
  onJob('GET', 'users', (job) => ({ ...done, userList: job.entries })),
  onJob('GET', 'results', ({ entries, executionstatus }) => ({
    ...done,
    results: (executionstatus === ExecutionState.EXECUTED ? entries : []).map((entry) => ({
      uniqueId: entry.uniqueId,
      resultCode: personOf(entry)?.isPasswordRefused ? ReturnCode.PASSWORD_CHANGE_FAILED : 0,
    })),
  })),
  onJob('POST', 'upload', (job, { body }) => {
    if (!isOpen(job)) return closed;
    const { userList } = body as { userList: BatchUserEntry[] };
    // Keeps only entries whose user exists, which execution relies on later. Each entry gets its
    // own ID, so two rows for the same user can be removed separately.
    const known = userList.filter(personOf).map((entry) => ({ ...entry, uniqueId: nextId() }));
    job.entries = [...job.entries, ...known];
    // Unknown users don't make the upload fail. If one of three rows has an unknown user, two are
    // loaded and one is returned here.
    const invalidList = userList.filter((entry) => !personOf(entry));
    return { ...done, invalidList } satisfies ReplyOf<BprService['uploadJobUsers']>;
  }),
  onJob('DELETE', 'users/:entryId', (job, _, entryId) => {
    if (!isOpen(job)) return closed;
    // An unknown ID removes nothing, and the reply is still a success.
    job.entries = job.entries.filter(({ uniqueId }) => uniqueId !== entryId);
    return done;
  }),
  onJob('PATCH', 'uploadComplete', (job) => {
    // An empty job stays open, so users can still be uploaded.
    if (!job.entries.length) return refusal('The job has no users.');
    // From here on, uploads and removals are refused, so the entries stay as they are for the
    // execution. No route opens the job again.
    job.loadingStatus = LoadState.LOAD_COMPLETE;
    return done;
  }),
  onJob('POST', 'execute', (job, { userId }) => {
    if (isOpen(job)) return refusal('The job is still open for loading.');
    if (job.executionstatus !== ExecutionState.NOT_EXECUTED)
      return refusal('The job has been started already.');
    // The state changes before the delayed work starts, so a second call in the meantime is
    // refused by the check above.
    job.executionstatus = ExecutionState.QUEUED;
    const text = `The job "${job.jobName}" is executed.`;
    // The job runs after a delay, like ticketed requests, but the response contains no ticket ID.
    ticket({ userId, query: { ticketed: 'true' } }, JobType.BATCH_PASSWORD_RESET, text, () => {
      // The `!` is possible because the upload dropped entries without a person.
      for (const entry of job.entries) setNewPasswordOnAll(personOf(entry)!, entry.userPassword);
      // Until this is set, the route for results returns an empty list.
      job.executionstatus = ExecutionState.EXECUTED;
    });
    return done;
  }),

  openRoute(
    'GET',
    '/vond/templates/batch-password-template.csv',
    () =>
      new Response('Domain,User ID,New password\r\nHARBOR,hugo.ivy,Tide-42-Berth\r\n', {
        headers: { 'content-type': 'text/csv', 'content-disposition': 'attachment' },
      }),
  ),
];

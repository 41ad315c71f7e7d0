/*
 * Checks the filter and sort order of `batchJobList`. The jobs have no `creationDate`, so sorting
 * by date falls back to `createdUtc`.
 */
import { expect, it } from 'vitest';
import { batchJobList, type BatchJob } from './batch-job';

const jobs = [
  { jobName: 'annex', createdUtc: '2026-02-01', executionstatus: 3 },
  { jobName: 'Zone', createdUtc: '2026-01-01', executionstatus: 0 },
  { jobName: 'Crew', createdUtc: '2026-03-01', executionstatus: 2 },
] as BatchJob[];

// "NE" finds "Zone" and "annex" regardless of case, but not "Crew".
it.each([
  ['', 'creationDate', 'Crew annex Zone'],
  ['', 'jobName', 'Crew Zone annex'],
  ['', 'executionstatus', 'Zone Crew annex'],
  ['NE', 'jobName', 'Zone annex'],
] as const)('filters by "%s" and sorts by %s: %s', (search, sortBy, names) => {
  expect(batchJobList(jobs, search, sortBy).map(({ jobName }) => jobName)).toEqual(
    names.split(' '),
  );
});

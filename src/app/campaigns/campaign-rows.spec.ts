/*
 * Checks how a campaign becomes a list row and how rows are filtered and sorted. The `campaign`
 * helper fills in the few fields a test doesn't care about and runs `toRow`, so the expectations
 * concern finished rows. The sorting test passes such rows on to `filterAndSort`, once for each
 * entry of `campaignSorts`.
 */
import { expect, it } from 'vitest';
import type { Campaign } from './campaign';
import { filterAndSort, campaignSorts, toRow } from './campaign-rows';

/**
 * The cast lets a test leave out fields such as `owner`, so `toRow` must cope with their absence.
 */
function campaign(fields: object) {
  return toRow({ id: 1, totalAssignments: 0, assignmentsCompleted: 0, ...fields } as Campaign);
}

// The rows sit on the limits of the colors: exactly 33% and exactly 75% are both "warning". 151 of
// 200 is 75.5%, which is displayed as 76% and is just above the upper limit.
it.each([
  [0, 0, undefined],
  [0, 10, '0/10 (0%) 10 danger'],
  [3, 12, '3/12 (25%) 9 danger'],
  [33, 100, '33/100 (33%) 67 warning'],
  [75, 100, '75/100 (75%) 25 warning'],
  [151, 200, '151/200 (76%) 49 success'],
  [10, 10, '10/10 (100%) 0 success'],
])(
  'returns the progress if %i of %i assignments are completed',
  (assignmentsCompleted, totalAssignments, text) => {
    const { progress } = campaign({ assignmentsCompleted, totalAssignments });
    const summary =
      progress &&
      `${progress.completed}/${progress.total} (${progress.percent}%) ${progress.open} ${progress.color}`;
    expect(summary).toBe(text);
  },
);

it('returns the result of the snapshot only if there was one', () => {
  const snapshot = { snapshotMessage: 'Done.' };
  expect(campaign(snapshot).snapshotMessage).toBe('');
  expect(campaign({ ...snapshot, snapshotDate: '2026-01-02T03:04:05Z' }).snapshotMessage).toBe(
    'Done.',
  );
});

// An empty date counts as the timestamp 0, which is in the past, so its label is "Created on".
it.each([
  ['2026-01-10T12:00:00Z', /^Created on: .*2026/],
  ['2999-01-10T12:00:00Z', /^Starts on: .*2999/],
  ['', /^Created on: Never$/],
])(
  'labels the start date "%s" according to whether the campaign has started',
  (startDate, text) => {
    expect(campaign({ startDate }).start).toMatch(text);
  },
);

it('filters by name, and sorts by time regardless of the UTC offset', () => {
  // In UTC, June starts at 10:00, and both Juno and july start at 11:00. Sorted as text, Juno
  // would come first instead.
  const rows = [
    { name: 'June', startDate: '2026-06-01T12:00:00+02:00', endDate: '2026-08-01T00:00:00Z' },
    { name: 'Juno', startDate: '2026-06-01T11:00:00Z', endDate: '2026-07-01T00:00:00Z' },
    { name: 'july', startDate: '2026-06-01T13:00:00+02:00', endDate: '2026-09-01T00:00:00Z' },
    { name: 'May', startDate: '2026-05-01T00:00:00Z', endDate: '' },
  ].map(({ name, ...dates }, id) => campaign({ id, campaignTemplate: { name }, ...dates }));
  const orders = campaignSorts.map((sort) =>
    filterAndSort(rows, 'JU', sort).map(({ name }) => name),
  );
  // Juno precedes july in both orders by start date, because rows with equal times keep their
  // original order.
  expect(orders).toEqual([
    ['Juno', 'july', 'June'],
    ['June', 'Juno', 'july'],
    ['july', 'June', 'Juno'],
    ['Juno', 'June', 'july'],
  ]);
});

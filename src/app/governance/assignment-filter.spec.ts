import { describe, expect, it } from 'vitest';
import type { Assignment } from '../core/api/governance/assignment';
import {
  filterOptionsOf,
  filterAssignments,
  isDataFiltered,
  noFilter,
  searchAssignments,
  sortByEnd,
  activeFiltersText,
  type AssignmentFilter,
} from './assignment-filter';

type Changes = Partial<Omit<Assignment, 'campaign'>> & { campaign?: string; endDate?: string };

function assignment(id: number, { campaign = 'Autumn', endDate = '', ...rest }: Changes = {}) {
  return {
    id,
    isAuditorDecision: true,
    lastDecisionType: null,
    flags: { read: true, flagged: false },
    entitlement: { name: 'Ledger' },
    campaign: { endDate, campaignTemplate: { name: campaign } },
    ...rest,
  } as Assignment;
}

const idsOf = (assignments: readonly Assignment[]) => assignments.map(({ id }) => id).join(' ');

describe('assignment filter', () => {
  const all = [
    assignment(1, { endDate: '2026-03-01T00:00' }),
    assignment(2, { endDate: '2026-03-10T23:59', isAuditorDecision: false, lastDecisionType: 4 }),
    assignment(3, { endDate: '2026-03-11T00:00', campaign: 'Docks', lastDecisionType: 1 }),
    assignment(4, { endDate: 'soon', flags: { read: false, flagged: true } }),
  ];
  const march = { fromFilterDate: '2026-03-01', toFilterDate: '2026-03-10T15:30:00+01:00' };

  it.each<[Partial<AssignmentFilter>, string, boolean]>([
    [{}, '1 2 3 4', false],
    [{ agTypeFilter: 'Auditor' }, '1 3 4', true],
    [{ agTypeFilter: 'Reviewer' }, '2', true],
    [{ agActionFilter: [null] }, '1 4', true],
    [{ agActionFilter: [4] }, '2 3', true],
    [{ filterCampaigns: ['Docks'] }, '3', true],
    [{ filterCampaigns: ['Docks', 'Autumn'], onlyFlagged: true }, '4', true],
    [{ hasPeriod: true, ...march }, '1 2', true],
    [
      { hasPeriod: true, fromFilterDate: march.toFilterDate, toFilterDate: march.fromFilterDate },
      '1 2',
      true,
    ],
    [{ hasPeriod: true, fromFilterDate: '2026-03-05' }, '1 2 3 4', false],
    [march, '1 2 3 4', false],
  ])('%o matches the assignments %s', (changes, passed, isFiltered) => {
    const filter = { ...noFilter, ...changes };
    expect(idsOf(filterAssignments(all, filter))).toBe(passed);
    expect(isDataFiltered(filter)).toBe(isFiltered);
  });

  it('offers each campaign and each decision once', () => {
    const { userCampaigns, allActions } = filterOptionsOf([
      ...all,
      assignment(5, { campaign: 'boats' }),
    ]);
    expect(userCampaigns).toEqual(['Autumn', 'boats', 'Docks']);
    expect(allActions).toEqual([null, 4, 1]);
  });
});

it('lists the active filters, without an incomplete period', () => {
  const filter: AssignmentFilter = { ...noFilter, agActionFilter: [null, 4], onlyFlagged: true };
  const dates = { hasPeriod: true, fromFilterDate: '2026-05-01T00:00' };
  expect(activeFiltersText({ ...filter, ...dates }, ' dock ')).toBe(
    '"dock", Undecided, Approve, Only Flagged',
  );
  expect(activeFiltersText({ ...noFilter, ...dates, toFilterDate: '2026-05-02T00:00' }, '')).toBe(
    'Start: May 1, 2026, End: May 2, 2026',
  );
  expect(activeFiltersText(noFilter, '')).toBe('');
});

it.each([
  ['', '1 2 3 4'],
  ['  ', '1 2 3 4'],
  ['aCCess aUDit', '1'],
  ['access review', '2 3 4'],
  ['review - dock', '2'],
  ['autumn', '1 2 3 4'],
  ['bergen', '1'],
  ['anna', '3'],
  ['null', ''],
  ['undefined', ''],
])('a search for "%s" finds the assignments "%s"', (text, found) => {
  const all = [
    assignment(1, { user: { userId: 'hugo.ivy', name: null, city: 'Bergen' } }),
    assignment(2, { isAuditorDecision: false, entitlement: { name: 'Dock Gates' }, user: null }),
    assignment(3, {
      isAuditorDecision: false,
      request: { requestingUserAccount: 'anna.reed', requestingUserDisplayName: null },
    }),
    assignment(4, { isAuditorDecision: false, entitlement: {} as Assignment['entitlement'] }),
  ];
  expect(idsOf(searchAssignments(all, text))).toBe(found);
});

it("sorts by end date, and keeps the server's order if the dates are equal", () => {
  const dates = ['soon', '2026-05-01T00:00Z', '2026-04-01T00:00Z', '2026-05-01T02:00+02:00'];
  const all = dates.map((endDate, at) => assignment(at, { endDate }));
  expect(idsOf(sortByEnd(all))).toBe('2 1 3 0');
});

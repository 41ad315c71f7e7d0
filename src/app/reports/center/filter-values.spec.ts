/*
 * Checks how a report's filters get their default values and become a request. The functions are
 * pure, so the tests build small filter lists, pass in a fixed date and compare the results.
 * Several tests chain the functions as data flows through them: defaults or range dates first,
 * then the request, then the checks on that request.
 */
import { expect, it } from 'vitest';
import { ReportFilterType as Type, type ReportFilter } from '../../core/api/reports/report.service';
import {
  haveValidRanges,
  rangeDates,
  defaultValues,
  firstMissingFilter,
  inDisplayOrder,
  periodEndOf,
  toReportRequest,
  withoutHiddenDates,
} from './filter-values';

const today = new Date('2024-01-10T12:00');
/**
 * The description repeats the ID, so one name serves both the lookup by ID and the sorting by
 * description.
 */
const filter = (id: string, filterType: Type, more: Partial<ReportFilter> = {}): ReportFilter => ({
  id,
  description: id,
  filterType,
  isRequired: false,
  ...more,
});

// The search for "Date" or "Time" is case-sensitive. "Last update" contains only a lowercase
// "date", so it doesn't count as a time and is sorted in ascending order.
it.each([
  ['Expiration Date', 'false'],
  ['Time of day', 'false'],
  ['Last update', 'true'],
])(
  'if the report is sorted by "%s", sets only the first "ascending" filter to %s',
  (description, first) => {
    const filters = [
      filter('first', Type.SORT_BY_ASC),
      filter('by', Type.SORT_BY, { options: [{ value: 'a', description }] }),
      filter('second', Type.SORT_BY_ASC),
    ];
    expect(defaultValues(filters, 'Today', today)).toEqual({ by: 'a', first });
  },
);

const option = { value: 'x', description: 'X' };
// "privilege" is reduced to its value only as an option filter; as a text filter it keeps the
// whole option. "reason" isn't in the list of reduced filters.
it.each([
  ['status', Type.OPTIONS, 'x'],
  ['privilege', Type.OPTIONS, 'x'],
  ['privilege', Type.TEXT, option],
  ['reason', Type.OPTIONS, option],
])('sends the selected option of %s (type %i) as %j', (id, type, value) => {
  expect(toReportRequest([filter(id, type)], { [id]: option })).toEqual([{ id, value }]);
});

// "Date Range" comes first and the rest follow by localeCompare, which puts "berth" before "Zone"
// despite the capital letter. "berth" is thus the first required filter without a value.
it('omits hidden dates, and finds the first missing filter in the displayed order', () => {
  const filters = withoutHiddenDates([
    filter('Zone', Type.TEXT, { isRequired: true }),
    filter('SUBMIT_DATE_RANGE_STOP', Type.DATE),
    filter('SUBMIT_DATE_RANGE_START', Type.DATE),
    filter('Date Range', Type.OPTIONS),
    filter('berth', Type.TEXT, { isRequired: true }),
  ]);
  const request = toReportRequest(filters, defaultValues(filters, 'Last Week', today));
  expect(request).toEqual([]);
  expect(inDisplayOrder(filters)[0].id).toBe('Date Range');
  expect(firstMissingFilter(filters, request)?.id).toBe('berth');
});

it('sets only the dates of the range, and keeps the dates that the user has set', () => {
  const filters = [filter('START_DATE', Type.DATE), filter('DUE', Type.DATE)];
  const due = { id: 'DUE', value: '2024-03-01T00:00:00+00:00' };
  // The range is spread last, yet DUE survives, because rangeDates returns only the known start
  // and end IDs.
  const values = { DUE: due.value, ...rangeDates(filters, 'Today', today) };
  expect(toReportRequest(filters, values)).toMatchObject([{ id: 'START_DATE' }, due]);
});

// The ranges lie around a change to summer time and are compared as instants. In the first row,
// both ends are 01:30 UTC, and equal ends are valid. In the last row, the start is 00:31 UTC and
// the end 00:30 UTC, although the clock times suggest the opposite order. An empty end is omitted
// from the request and makes the range valid.
it.each([
  [true, '2024-03-31T02:30:00+01:00', '2024-03-31T03:30:00+02:00'],
  [true, '2024-03-31T02:30:00+01:00', ''],
  [false, '2024-03-31T01:31:00+01:00', '2024-03-31T02:30:00+02:00'],
])('returns %s for a range from %s to %s', (expected, start, end) => {
  const filters = [filter('END_DATE', Type.DATE), filter('START_DATE', Type.DATE)];
  const request = toReportRequest(filters, { START_DATE: start, END_DATE: end });
  expect(haveValidRanges(request)).toBe(expected);
});

// "DUE" is neither a known start nor a known end, so it counts as a beginning.
it.each([
  ['START_DATE', 'first'],
  ['SUBMIT_DATE_RANGE_STOP', 'last'],
  ['DUE', 'first'],
])('returns the period end of %s: %s', (id, end) => {
  expect(periodEndOf(filter(id, Type.DATE))).toBe(end);
});

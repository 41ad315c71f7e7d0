/*
 * Tests how filters get their initial values, how user input changes them and what is exported.
 * `field` builds each filter with `handleFilter`, so the tests start from the same state as the
 * form. The functions under test return changed copies, which lets several tests share one field
 * and chain calls on it. The current time is always passed in, so the results don't depend on the
 * day of the run.
 */
import { describe, expect, it } from 'vitest';
import { LegacyDataType, type ReportTableFilter } from '../../core/api/reports/legacy-report';
import {
  areRangesValid,
  rangeBounds,
  checkDate,
  dateInputChange,
  exportFilters,
  handleFilter,
  isFilterChecked,
  withCurrentDates,
  withItem,
  withChecked,
  type FilterField,
} from './viewer-filters';

const { BOOLEAN, DATE, TEXT } = LegacyDataType;
/**
 * Without an offset, the text is read as local time, so the expected day is the same in any time
 * zone.
 */
const today = new Date('2024-05-15T12:00');

/**
 * Each string serves as both text and value of an option. Without `values`, `handleFilter` takes
 * its branch for filters without a list.
 */
function field(
  symbolicName: string,
  dataTypeName: string,
  values: string[] = [],
  filterParams: ReportTableFilter[] = [],
  now = today,
) {
  const dropDownListData = values.map((value) => ({ text: value, value }));
  const filter = { symbolicName, localizedName: '', dataTypeName, dropDownListData };
  return handleFilter(filter, { keyId: '3700001', filterParams, now });
}

describe('initial value', () => {
  // With exactly two options the second is chosen, otherwise usually the first. `Ou` is sorted
  // first, so "(All)" moves ahead of "b" and "b" becomes the second. With three options, `Ou` gets
  // `All_All`, which is added to the list. A type other than text, date or Boolean loses its
  // options and has no value.
  it.each([
    ['Domain', TEXT, ['a', 'b', 'c'], 'a'],
    ['Domain', TEXT, ['a', 'b'], 'b'],
    ['Ou', TEXT, ['b', '(All)'], 'b'],
    ['Ou', TEXT, ['a', 'b', 'c'], 'All_All'],
    ['Currency', TEXT, ['USD', 'EUR'], 'USD'],
    ['Currency', TEXT, ['EUR', 'GBP'], 'EUR'],
    ['Name', TEXT, [], ''],
    ['Free', BOOLEAN, [], 'false'],
    ['Free', BOOLEAN, ['False', 'True'], 'True'],
    ['Count', 'System.Int32', ['1', '2'], undefined],
  ])(
    'of the filter %s (%s) with the options %j is %j, which the list contains',
    (name, type, values, textValue) => {
      const { value, items } = field(name, type, values);
      expect(value?.textValue).toBe(textValue);
      if (items.length) expect(items.map((item) => item.value)).toContain(textValue);
    },
  );

  // `getTimezoneOffset` is negative east of UTC, so -330 means +05:30. The last row, -345, is
  // +05:45, which no option contains, so the first option is used.
  it.each([
    [0, '+00:00'],
    [-330, '+05:30'],
    [300, '-05:00'],
    [-345, '-10:00'],
  ])('on a device %i minutes behind UTC is the time zone %s', (minutes, zone) => {
    // Replaces the method on a copy, so the shared `today` keeps its own offset.
    const now = Object.assign(new Date(today), { getTimezoneOffset: () => minutes });
    const zones = ['-10:00', '-05:00', '+00:00', '+05:00', '+05:30'];
    expect(field('TimeZone', TEXT, zones, [], now).value?.textValue).toBe(zone);
  });

  it("is the value from the link, even if the list doesn't contain it", () => {
    const handed = [{ symbolicName: 'WebAppId', textValue: '9' }];
    expect(field('WebAppId', TEXT, ['1', '2', '3'], handed)).toMatchObject({
      show: false,
      value: { textValue: '9' },
    });
    // The link has a value for another filter only. The Boolean filter then stays empty instead of
    // starting as "false", which it does only without any link values.
    expect(field('Free', BOOLEAN, [], handed).value?.textValue).toBe('');
  });
});

it('keeps the list and the checkbox of a Boolean filter in sync', () => {
  // Starts as "True", the second of two options.
  const on = field('Free', BOOLEAN, ['False', 'True']);
  const off = withItem(on, on.items[0], today);
  expect([isFilterChecked(on), isFilterChecked(off), off.value?.textValue]).toEqual([
    true,
    false,
    'False',
  ]);
  // The option's own spelling "True" is kept, not the text "true" made from the Boolean.
  expect(withChecked(off, true).value?.textValue).toBe('True');
});

describe('a custom range', () => {
  // The bounds have no time or one in the middle of the day. Both are widened to whole days, from
  // 00:00 to 23:59.
  const handed = {
    symbolicName: 'Period',
    minDateValue: '2024-02-01',
    maxDateValue: '2024-02-29T10:00',
  };
  // A date filter with a value from a link starts as "Custom" whatever its options are.
  const custom = field('Period', DATE, ['Today', 'ThisWeek'], [handed]);
  // Without options it also counts as a custom range, but it has no dates yet.
  const bare = field('Period', DATE);
  // Clears the checkboxes of the given bounds one after another. The displayed days remain, which
  // the next test relies on.
  const without = (range: FilterField, ...bounds: ('Start' | 'End')[]) =>
    bounds.reduce((rest, bound) => checkDate(rest, bound, false, today), range);

  it('uses the displayed day when the start or end is turned on, or else today', () => {
    const again = checkDate(without(custom, 'End'), 'End', true, today);
    expect(again.value?.maxDateValue).toBe('2024-02-29T23:59');
    const fresh = checkDate(bare, 'Start', true, today);
    expect(fresh.value?.minDateValue).toBe('2024-05-15T00:00');
    expect(rangeBounds(fresh).map(({ day, isSet }) => [day, isSet])).toEqual([
      ['2024-05-15', true],
      ['', false],
    ]);
  });

  it.each([
    ['with both dates', custom, ['2024-02-01T00:00', '2024-02-29T23:59']],
    ['without a start date', without(custom, 'Start'), ['1980-01-01T00:00', '2024-02-29T23:59']],
    [
      'with a cleared end date',
      dateInputChange(custom, 'End', ''),
      ['2024-02-01T00:00', '2024-05-15T23:59'],
    ],
    ['without dates', without(custom, 'Start', 'End'), ['1980-01-01T00:00', '2024-05-15T23:59']],
    ['if it was never set', bare, []],
  ])('is exported correctly %s', (_, range, bounds) => {
    // The texts are cut to minutes, because dates typed by the user have no seconds or offset,
    // while computed ones may have them. A missing start becomes the start of all time, here 1980,
    // and a missing end becomes today. The range that was never set isn't sent at all.
    const sent = exportFilters([range], today);
    expect(
      sent
        .flatMap((each) => [each.minDateValue, each.maxDateValue])
        .map((text) => text?.slice(0, 16)),
    ).toEqual(bounds);
    // A range is sent with its dates only, without the name of the selected option.
    expect(JSON.stringify(sent)).not.toContain('Custom');
  });
});

// `Domain` and `Ou` end up with values that match everything, `Name` is empty and `Count` has no
// value, so all four are left out. `Day` is a text filter, so its value "Custom" is sent as
// ordinary text and not treated as a range.
it('omits filters without an effect from an export, but not the value "false"', () => {
  const fields = [
    field('Domain', TEXT, ['(All)']),
    field('Ou', TEXT, ['a']),
    field('Name', TEXT),
    field('Count', 'System.Int32', ['1']),
    field('Free', BOOLEAN),
    field('Day', TEXT, ['Custom']),
  ];
  expect(exportFilters(fields, today)).toEqual([
    { symbolicName: 'Free', textValue: 'false' },
    { symbolicName: 'Day', textValue: 'Custom' },
  ]);
});

it('updates the dates of a named range on the next day, but not those of a custom range', () => {
  // Ten minutes after midnight is enough to make "Today" a different day.
  const tomorrow = new Date('2024-05-16T00:10');
  const lastDay = (name: string) => {
    // "Custom" has no named dates, so choosing it without a link sets the end to the current day.
    // `withCurrentDates` leaves that date alone later.
    const chosen = withItem(field('When', DATE, ['Today']), { text: name, value: name }, today);
    return withCurrentDates(chosen, tomorrow).value?.maxDateValue?.slice(0, 10);
  };
  expect(['Today', 'Custom'].map(lastDay)).toEqual(['2024-05-16', '2024-05-15']);
});

it('rejects a range that ends before it starts, but accepts an open one', () => {
  // Has an end but no start, so each case below only adds the start.
  const ended = dateInputChange(field('When', DATE), 'End', '2024-05-01');
  const range = (day: string) => [dateInputChange(ended, 'Start', day)];
  // The end is 23:59 on May 1. A start at 00:00 on May 2 is too late, the same day is fine, and an
  // empty start leaves the range open.
  expect(['2024-05-02', '2024-05-01', ''].map((day) => areRangesValid(range(day)))).toEqual([
    ...[false, true, true],
  ]);
});

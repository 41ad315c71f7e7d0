import {
  ReportFilterType as Type,
  type ReportFilter,
  type ReportFilterValue,
} from '../../core/api/reports/report.service';
import { toFirstMinuteIsoString, toLastMinuteIsoString } from '../../core/formats/dates';
import type { PeriodEnd } from '../../shared/dates/local-day';
import { namedRange } from '../../shared/dates/named-ranges';

/**
 * Values by filter ID. A value is a text or a selected option. An empty string means that there is
 * no value.
 */
export type FilterValues = Partial<Record<string, ReportFilterValue['value']>>;

// prettier-ignore
export const dateOptions = [
  'All', 'Today', 'Yesterday', 'This Week', 'Last Week', 'Last Month', 'This Month',
  'This Quarter', 'Last Quarter', 'This Year', 'Last Year', 'Custom',
];

const START_FILTER_IDS = ['START_DATE', 'SUBMIT_DATE_RANGE_START', 'EFFECTIVE_DATE_RANGE_START'];
const END_FILTER_IDS = ['END_DATE', 'SUBMIT_DATE_RANGE_STOP', 'EFFECTIVE_DATE_RANGE_STOP'];

/**
 * IDs of the filters for which only the value of the selected option is sent. For all other
 * filters, the whole option is sent.
 */
const SENT_AS_VALUE = [
  'status',
  'DATE_RANGE',
  'REQUEST_STATUS',
  'DISPLAY_CURRENCY_CODE',
  'SECONDARY_SORT',
  'role',
  'includeExpiringGroups',
  'includeNonExpiringGroups',
  'showOnlyGroupsWithMissingOwners',
  'rolePrivilegeType',
  'includePrimaryOwners',
  'includeSecondaryOwners',
  'SHOW_FORM_ANSWERS',
];

export const ofType = (filters: ReportFilter[], type: Type) =>
  filters.filter(({ filterType }) => filterType === type);

export const isReportDateRange = ({ description }: ReportFilter) => description === 'Date Range';

/**
 * Removes the date filters that the page doesn't display. They are hidden if the report has its own
 * "Date Range" filter.
 */
export function withoutHiddenDates(filters: ReportFilter[]) {
  const isHidden = ofType(filters, Type.DATE).length > 1 && filters.some(isReportDateRange);
  return isHidden ? filters.filter(({ filterType }) => filterType !== Type.DATE) : filters;
}

export function inDisplayOrder(filters: ReportFilter[]) {
  if (!filters.some(isReportDateRange)) return filters;
  return filters.toSorted(
    (one, other) =>
      Number(isReportDateRange(other)) - Number(isReportDateRange(one)) ||
      one.description.localeCompare(other.description),
  );
}

export function defaultValues(filters: ReportFilter[], dateOption: string, today: Date) {
  const values: FilterValues =
    ofType(filters, Type.DATE).length > 1 ? rangeDates(filters, dateOption, today) : {};
  const sorts = ofType(filters, Type.SORT_BY);
  for (const { id, options } of sorts) values[id] = options?.[0]?.value;
  const direction = ofType(filters, Type.SORT_BY_ASC).at(0);
  const isByTime = /Date|Time/.test(sorts.at(0)?.options?.[0]?.description ?? '');
  if (direction) values[direction.id] = String(!isByTime);
  return values;
}

/**
 * Returns whether a date option such as "Last Week" sets the filter. All other dates are set by the
 * user.
 */
export const isFilledByOption = ({ id }: ReportFilter) =>
  START_FILTER_IDS.includes(id) || END_FILTER_IDS.includes(id);

/** Returns the start and end dates of a date option such as "Last Week", by filter ID. */
export function rangeDates(filters: ReportFilter[], dateOption: string, today: Date) {
  const { start, end } = namedRange(dateOption, today) ?? { start: today, end: today };
  const values: FilterValues = {};
  for (const { id } of filters) {
    if (START_FILTER_IDS.includes(id)) values[id] = toFirstMinuteIsoString(start);
    else if (END_FILTER_IDS.includes(id)) values[id] = toLastMinuteIsoString(end);
  }
  return values;
}

/**
 * Returns whether the filter is the first or last day of a period. Returns undefined if it is
 * neither.
 */
export function periodEndOf({ id }: ReportFilter): PeriodEnd | undefined {
  if (START_FILTER_IDS.includes(id)) return 'first';
  return END_FILTER_IDS.includes(id) ? 'last' : undefined;
}

/** Returns whether no date range ends before it starts. Ranges without a start or end are valid. */
export function haveValidRanges(request: ReportFilterValue[]) {
  const timeOf = (id: string) => {
    const date = request.find((value) => value.id === id)?.value;
    return typeof date === 'string' ? Date.parse(date) : NaN;
  };
  return !START_FILTER_IDS.some((start, at) => timeOf(start) > timeOf(END_FILTER_IDS[at]));
}

/** Returns the request body for generating a report. Filters without a value are omitted. */
export function toReportRequest(
  filters: ReportFilter[],
  values: FilterValues,
): ReportFilterValue[] {
  return filters.flatMap(({ id, filterType }) => {
    const currentValue = values[id] ?? '';
    const sendsValueOnly =
      SENT_AS_VALUE.includes(id) || (id === 'privilege' && filterType === Type.OPTIONS);
    const value =
      typeof currentValue === 'object' && sendsValueOnly
        ? (currentValue.value ?? '')
        : currentValue;
    return value === '' ? [] : [{ id, value }];
  });
}

/**
 * Returns the first required filter without a value, in the order in which filters are displayed.
 */
export function firstMissingFilter(filters: ReportFilter[], request: ReportFilterValue[]) {
  return inDisplayOrder(filters).find(
    (filter) => filter.isRequired && !request.some(({ id }) => id === filter.id),
  );
}

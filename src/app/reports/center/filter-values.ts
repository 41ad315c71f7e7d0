import {
  ReportFilterType as Type,
  type ReportFilter,
  type ReportFilterValue,
} from '../../core/api/reports/report.service';
import { toFirstMinuteIsoString, toLastMinuteIsoString } from '../../core/formats/dates';
import type { PeriodEnd } from '../../shared/dates/local-day';
import { namedRange } from '../../shared/dates/named-ranges';

/**
 * The values of a report's filters. The key is the filter's ID. A value is either a text or the
 * selected option, and an empty string means that there is no value.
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
 * If the user selects an option in one of these filters, only the option's value is sent. For all
 * other filters, the whole option is sent.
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
 * If the report has its own "Date Range" filter, removes the separate date filters, because the
 * page doesn't display them.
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
 * Returns whether the filter is a date that is set by options such as "Last Week". The user sets
 * all other dates directly.
 */
export const isSetByDateOption = ({ id }: ReportFilter) =>
  START_FILTER_IDS.includes(id) || END_FILTER_IDS.includes(id);

/**
 * Returns the start and end dates for an option such as "Last Week". The keys are the IDs of the
 * date filters.
 */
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
 * Returns whether a selected day ends or begins the report's period. A date that isn't known to be
 * the end counts as the beginning, so that it includes the whole day.
 */
export function periodEndOf({ id }: ReportFilter): PeriodEnd {
  return END_FILTER_IDS.includes(id) ? 'last' : 'first';
}

/** Returns false if a date range ends before it starts. Ranges without a start or end are valid. */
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

/** Returns the first filter on the page that is required but has no value. */
export function firstMissingFilter(filters: ReportFilter[], request: ReportFilterValue[]) {
  return inDisplayOrder(filters).find(
    (filter) => filter.isRequired && !request.some(({ id }) => id === filter.id),
  );
}

import {
  APPLICATION_IDS,
  LegacyDataType,
  type LegacyReportFilter,
  type ListItem,
  type ReportTableFilter,
} from '../../core/api/reports/legacy-report';
import {
  toFirstMinuteIsoString,
  toIsoString,
  toLastMinuteIsoString,
} from '../../core/formats/dates';
import { isInOrder, localDay } from '../../shared/dates/local-day';
import { allTime, namedRange } from '../../shared/dates/named-ranges';
import { compareNames } from '../sections';
import { LegacyReportId } from './legacy-report-ids';

const { BOOLEAN, DATE, TEXT } = LegacyDataType;

/**
 * Value of a filter. All its fields are sent when the rows are loaded. For exports, see
 * `exportFilters`.
 */
export interface LegacyReportFilterValue extends ReportTableFilter {
  textValueData?: ListItem;
  /**
   * Start and end of a custom date range, as displayed. If the user clears the checkbox of a date,
   * the date stays visible.
   */
  stripedMinDate?: string;
  stripedMaxDate?: string;
}

/** A filter in the form, with its options and its value. */
export interface FilterField {
  filter: LegacyReportFilter;
  /** Whether the form displays the filter. The values of hidden filters are sent too. */
  show: boolean;
  /** Options that the user can select. */
  items: ListItem[];
  /** Value of the filter, if the user opened this report by a link in another report. */
  linkFilter?: ReportTableFilter;
  value: LegacyReportFilterValue | null;
}

/** Data that determines the initial values of the filters. */
export interface FilterContext {
  keyId: string;
  filterParams: ReportTableFilter[];
  now: Date;
}

export type RangeBound = 'Start' | 'End';

const PERIODS = ['Day', 'Week', 'Month', 'Year', 'All_All'];
const ALL_VALUES = ['(All)', 'All_All'];
const CUSTOM_RANGE: ListItem = { text: 'Custom', value: 'Custom' };

/** Returns a filter with its initial value. */
export function handleFilter(filter: LegacyReportFilter, setting: FilterContext): FilterField {
  const { symbolicName, dataTypeName } = filter;
  const linkFilter = setting.filterParams.find((each) => each.symbolicName === symbolicName);
  const items = filter.dropDownListData?.length ? sortFilterDropdown(filter) : [];
  const field = { filter, show: handleShowFilter(filter, setting), items, linkFilter, value: null };
  if (!items.length) {
    const isOff = dataTypeName === BOOLEAN && !setting.filterParams.length;
    return withText(field, linkFilter?.textValue ?? (isOff ? 'false' : ''));
  }
  if (dataTypeName !== TEXT && dataTypeName !== DATE && dataTypeName !== BOOLEAN)
    return { ...field, items: [] };

  const item = chooseDefaultDropdownValue(field, setting.now);
  const isListed = items.some(({ value }) => value === item.value);
  return withItem({ ...field, items: isListed ? items : [item, ...items] }, item, setting.now);
}

function handleShowFilter({ symbolicName }: LegacyReportFilter, { keyId }: FilterContext) {
  const isPeriod =
    keyId === LegacyReportId.SSO_WEB_APP_USAGE_BY_USER && PERIODS.includes(symbolicName);
  return !isPeriod && !APPLICATION_IDS.includes(symbolicName);
}

export function sortFilterDropdown({
  symbolicName,
  dataTypeName,
  dropDownListData,
}: LegacyReportFilter) {
  const items = dropDownListData ?? [];
  if (symbolicName === 'Ou') {
    const keyOf = ({ value }: ListItem) =>
      ALL_VALUES.includes(value) ? '' : String(value).toLowerCase();
    return items.toSorted((one, other) => compareNames(keyOf(one), keyOf(other)));
  }
  const lacksCustom =
    dataTypeName === DATE && !items.some(({ value }) => value === CUSTOM_RANGE.value);
  return lacksCustom ? [...items, CUSTOM_RANGE] : items;
}

function chooseDefaultDropdownValue(
  { filter, items, linkFilter }: FilterField,
  now: Date,
): ListItem {
  const withValue = (wanted: string) => items.find(({ value }) => String(value) === wanted);
  if (linkFilter && filter.dataTypeName === DATE) return CUSTOM_RANGE;
  if (linkFilter) {
    // Use the value from the link even if it isn't among the options. The report would otherwise
    // show rows for a different value than the user clicked.
    const value = linkFilter.textValue ?? '';
    return withValue(value) ?? { text: value, value };
  }
  if (filter.symbolicName === 'Currency') return withValue('USD') ?? items[0];
  if (filter.symbolicName === 'TimeZone') {
    const offset = toIsoString(now).slice(-6);
    return items.find(({ text }) => text?.includes(offset)) ?? items[0];
  }
  if (items.length === 2) return items[1];
  return filter.symbolicName === 'Ou' ? { text: 'All', value: 'All_All' } : items[0];
}

export function withText(field: FilterField, textValue: string): FilterField {
  return { ...field, value: { symbolicName: field.filter.symbolicName, textValue } };
}

/** Selects an option of a filter. For a date range such as "Today", also sets its dates. */
export function withItem(field: FilterField, item: ListItem, now: Date): FilterField {
  const { symbolicName, dataTypeName } = field.filter;
  const value = { symbolicName, textValue: item.value };
  if (dataTypeName === BOOLEAN) return { ...field, value };
  if (dataTypeName !== DATE) return { ...field, value: { ...value, textValueData: item } };

  const { start, end } = namedRange(String(item.value), now) ?? {
    start: toDay(field.linkFilter?.minDateValue) ?? allTime(now).start,
    end: toDay(field.linkFilter?.maxDateValue) ?? now,
  };
  const range = {
    minDateValue: toFirstMinuteIsoString(start),
    maxDateValue: toLastMinuteIsoString(end),
    stripedMinDate: dayText(start),
    stripedMaxDate: dayText(end),
  };
  return { ...field, value: { ...value, ...range, textValueData: item } };
}

export const isFilterChecked = ({ value }: FilterField) =>
  String(value?.textValue).toLowerCase() === 'true';

/**
 * Checks or clears the checkbox of a filter. If the filter has options such as "True" and "False",
 * sets the value of the matching option.
 */
export function withChecked(field: FilterField, isOn: boolean) {
  const item = field.items.find(({ value }) => String(value).toLowerCase() === String(isOn));
  return withText(field, item?.value ?? String(isOn));
}

/**
 * Returns the fields for the start and end date of a custom range. Returns an empty array for a
 * named range such as "Today".
 */
export function rangeBounds({ filter, items, value }: FilterField) {
  const isCustom = !items.length || value?.textValue === CUSTOM_RANGE.value;
  if (filter.dataTypeName !== DATE || !value || !isCustom) return [];
  const [start, end] = [value.stripedMinDate ?? '', value.stripedMaxDate ?? ''];
  return [
    { name: 'Start' as RangeBound, isSet: !!value.minDateValue, day: start, earliest: undefined },
    {
      name: 'End' as RangeBound,
      isSet: !!value.maxDateValue,
      day: end,
      earliest: start || undefined,
    },
  ];
}

/** Sets the start or end date of a range. An empty string removes the date. */
export function dateInputChange(field: FilterField, bound: RangeBound, day: string): FilterField {
  const change =
    bound === 'Start'
      ? { stripedMinDate: day, minDateValue: day ? `${day}T00:00` : undefined }
      : { stripedMaxDate: day, maxDateValue: day ? `${day}T23:59` : undefined };
  return { ...field, value: { ...field.value!, ...change } };
}

/**
 * Turns the start or end date on or off. If it's turned on, the displayed date is used. If no date
 * is displayed, today is used.
 */
export function checkDate(
  field: FilterField,
  bound: RangeBound,
  isOn: boolean,
  now: Date,
): FilterField {
  const shown = rangeBounds(field).find(({ name }) => name === bound)?.day;
  if (isOn) return dateInputChange(field, bound, shown || dayText(now));
  const off = bound === 'Start' ? { minDateValue: undefined } : { maxDateValue: undefined };
  return { ...field, value: { ...field.value!, ...off } };
}

/** Updates the dates of a range such as "Today". The user may have selected it yesterday. */
export function withCurrentDates(field: FilterField, now: Date): FilterField {
  const item = field.value?.textValueData;
  if (field.filter.dataTypeName !== DATE || !item || !namedRange(item.value, now)) return field;
  const updated = withItem(field, item, now);
  return updated.value?.maxDateValue === field.value?.maxDateValue ? field : updated;
}

/** Returns false if a date range ends before it starts. Ranges without a start or end are valid. */
export function areRangesValid(fields: FilterField[]) {
  return fields.every(({ value }) =>
    isInOrder(value?.minDateValue ?? '', value?.maxDateValue ?? ''),
  );
}

/**
 * Returns the filters for an export. Filters that match everything, such as "(All)", are omitted.
 * Date ranges always get a start and an end.
 */
export function exportFilters(fields: FilterField[], now: Date) {
  return fields.flatMap(({ filter, value }): ReportTableFilter[] => {
    if (!value) return [];
    const { symbolicName, textValue = '', minDateValue, maxDateValue } = value;
    const isRange =
      filter.dataTypeName === DATE &&
      (minDateValue || maxDateValue || textValue === CUSTOM_RANGE.value);
    if (!isRange)
      return textValue === '' || ALL_VALUES.includes(textValue)
        ? []
        : [{ symbolicName, textValue }];
    return [
      {
        maxDateValue: maxDateValue ?? toLastMinuteIsoString(now),
        minDateValue: minDateValue ?? toFirstMinuteIsoString(allTime(now).start),
        symbolicName,
      },
    ];
  });
}

const dayText = (date: Date) => toIsoString(date).slice(0, 10);

function toDay(text = '') {
  return Number.isNaN(Date.parse(text)) ? undefined : new Date(`${localDay(text)}T00:00`);
}

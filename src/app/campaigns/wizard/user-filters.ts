import { AuditItemFilterType, type AuditItemFilter } from '../campaign';

/**
 * The only option of a filter if no user has a value for it. Selecting this option has no effect.
 */
export const MISSING_VALUE = '(missing)';

/** A filter that limits the campaign to users with one of the selected values. */
export interface UserFilterRow {
  id: AuditItemFilterType;
  label: string;
  selected: readonly string[];
}

const labels = [
  'Disabled Account',
  'City',
  'Company',
  'Country',
  'Department',
  'Division',
  'Domain',
  'Email',
  'Employee Number',
  'Enrolled',
  'Full name',
  'Logon Name',
  'Manager Name',
  'Manager Email',
  'Office',
  'Organizational Unit',
  'State',
  'Title',
  'User',
];

/** Returns a row for each filter type, with the values that are already selected. */
export function campaignUserFilters(filters: readonly AuditItemFilter[]): UserFilterRow[] {
  return Object.values(AuditItemFilterType).map((id) => {
    const filtersOfType = filters.filter(({ auditItemFilterType }) => auditItemFilterType === id);
    return {
      id,
      label: labels[id],
      selected: [...new Set(filtersOfType.map(({ value }) => value))],
    };
  });
}

/**
 * Returns a filter for each selected value. If the server has already stored such a filter, returns
 * that one. Stored filters of an unknown type are always kept, because the user can't see them.
 */
export function buildFilterDtoData(
  rows: readonly UserFilterRow[],
  present: readonly AuditItemFilter[],
): AuditItemFilter[] {
  const chosen = rows.flatMap(({ id, selected }) =>
    selected
      .filter((value) => value !== MISSING_VALUE)
      .map(
        (value) =>
          present.find((filter) => filter.auditItemFilterType === id && filter.value === value) ?? {
            auditItemFilterType: id,
            value,
          },
      ),
  );
  const known = new Set(rows.map(({ id }) => id));
  return [
    ...chosen,
    ...present.filter(({ auditItemFilterType }) => !known.has(auditItemFilterType)),
  ];
}

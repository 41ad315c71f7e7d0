import { AuditItemFilterType, type AuditItemFilter } from '../campaign';

/** Option that is displayed if no user has a value. Selecting it has no effect. */
export const MISSING_VALUE = '(missing)';

/** A filter for the users whose access is audited. */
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
 * Returns a filter for each selected value. Existing filters are returned unchanged, including
 * those of unknown types.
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

import { AuditItemFilterType, type AuditItemFilter } from '../campaign';

/** Offered where nobody has a value. It stands for none. */
export const MISSING_VALUE = '(missing)';

/** One thing by which the people to audit are chosen. */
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

/** The rows in the order of their types, with what the filters hold already. */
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

/** One filter for each value. Those that are there already stay as they are, also those of unknown types. */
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

/*
 * Checks the way from stored filters to editable rows, and back to the filters that are sent to
 * the server.
 */
import { expect, it } from 'vitest';
import { AuditItemFilterType, type AuditItemFilter } from '../campaign';
import { buildFilterDtoData, campaignUserFilters, MISSING_VALUE } from './user-filters';

const { City, Department, User } = AuditItemFilterType;
const filter = (auditItemFilterType: number, value: string) =>
  ({ auditItemFilterType, value }) as AuditItemFilter;

it('returns a row for each filter type, with the stored values', () => {
  const rows = campaignUserFilters([filter(City, 'Oslo'), filter(City, 'Bergen')]);
  expect(rows).toHaveLength(19);
  // The filter type works as an index because the rows follow the order of the types, so a row's
  // position equals its `id`.
  expect(rows[City]).toEqual({ id: City, label: 'City', selected: ['Oslo', 'Bergen'] });
  expect(rows[User].label).toBe('User');
});

it('returns a filter for each value, in the order of the rows', () => {
  const rows = campaignUserFilters([]).map((row) =>
    row.id === City
      ? { ...row, selected: ['Oslo', MISSING_VALUE, 'Bergen'] }
      : { ...row, selected: row.id === Department ? ['IT'] : [] },
  );
  const expected = [filter(City, 'Oslo'), filter(City, 'Bergen'), filter(Department, 'IT')];
  expect(buildFilterDtoData(rows, [])).toEqual(expected);
});

it('returns stored filters unchanged, including those without a row', () => {
  const present = [
    { ...filter(City, 'Oslo'), note: 'kept' },
    filter(City, 'Bergen'),
    filter(99, 'x'),
  ];
  const rows = campaignUserFilters(present);
  // Deselecting Bergen drops its stored filter, while type 99 has no row and is therefore kept.
  // The result contains the stored objects themselves, so `note` survives.
  rows[City].selected = ['Oslo'];
  expect(buildFilterDtoData(rows, present)).toEqual([present[0], present[2]]);
});

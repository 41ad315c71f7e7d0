/*
 * Determines the order of the dashboard tiles. `sortAppsViewBy` looks up the metric for a license
 * and unit, sorts by name or by that metric, and finally splits the result by stored credentials.
 */
import { AlphabeticSortListPipe } from '../../shared/forms/alphabetic-sort-list.pipe';
import { metricValue } from '../metrics';
import type { MetricField, SsoApp } from '../sso-app';
import { templates } from './metric-templates';
import type { License, Unit } from './sso-filter';

const { compare } = new Intl.Collator();

export const sortByName = (apps: readonly SsoApp[]) =>
  AlphabeticSortListPipe.transformation(apps, ({ Name }) => Name);

/**
 * Sorts the applications by the selected license type and unit. Applications with stored
 * credentials come first, because they open with one tap.
 */
export function sortAppsViewBy(apps: readonly SsoApp[], license: License, unit: Unit) {
  // Combinations without a matching template are sorted by the last login.
  const { field = 'LastLoginDays' } =
    templates.find((each) => each.licenseType === license && each.unitType === unit) ?? {};
  const ordered = license === 'Alpha' ? sortByName(apps) : sortByMetric(apps, field);
  // Filtering keeps the relative order, so each of the two groups remains sorted.
  return [
    ...ordered.filter((app) => app.CredentialsPopulated),
    ...ordered.filter((app) => !app.CredentialsPopulated),
  ];
}

function sortByMetric(apps: readonly SsoApp[], field: MetricField) {
  const value = (app: SsoApp) => metricValue(app.MetricsData, field);
  const highestFirst = (one: SsoApp, other: SsoApp) =>
    value(other) - value(one) || compare(other.Name, one.Name);
  // A value of -1 never competes with real values: these applications follow at the end, sorted by
  // name. `filter` creates a new array, so `sort` leaves the caller's list unchanged.
  return [
    ...apps
      .filter((app) => value(app) !== -1)
      .sort(field === 'LastLoginDays' ? compareByLastLogin : highestFirst),
    ...sortByName(apps.filter((app) => value(app) === -1)),
  ];
}

/**
 * Latest login first: if `other` is later, 1 - 0 = 1 places it before `one`.
 */
function compareByLastLogin({ LastLoginDate: one }: SsoApp, { LastLoginDate: other }: SsoApp) {
  return one && other ? Number(other > one) - Number(other < one) : 0;
}

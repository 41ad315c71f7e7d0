import type { ColorField, MetricField, MetricLabel, SsoApp } from '../sso-app';
import type { License, Unit } from './sso-filter';

/** One of an application's fifteen figures. */
export interface MetricTemplate {
  licenseType: License;
  unitType: Unit;
  /** What a list is ordered by. */
  field: MetricField;
  /** The server's colour code. */
  color: (app: SsoApp) => number | undefined;
  getMetricLabels: (app: SsoApp) => MetricLabel;
}

// The server has another word for a licence type in its colours than in its figures.
const licenses = [
  ['Owned', 'Owned', 'Bought', 'Owned', 'LicensesPurchased'],
  ['Assigned', 'Assigned', 'Configured', 'Assigned', 'LicensesAssigned'],
  ['Used', 'Used', 'Used', 'Used', 'LicensesUsed'],
  ['Not Used - Savings', 'NotUsed', 'Savings', 'Savings', 'Savings_Count'],
  ['Compliance Need', 'ComplianceNeed', 'Needed', 'Needed', 'Needed_Count'],
] as const;

export const templates = licenses.flatMap(([licenseType, group, inColors, inFigures, count]) => {
  const units = [
    ['Currency', 'currency', `color_${inColors}_Dollars`, `${inFigures}_MonValue`],
    ['Count', 'count', `color_${inColors}_Count`, count],
    ['Percent', 'percent', `color_${inColors}_Percent`, `${inFigures}_Percent`],
  ] satisfies [Unit, keyof SsoApp['Owned'], ColorField, MetricField][];
  return units.map(([unitType, label, color, field]): MetricTemplate => ({
    licenseType,
    unitType,
    field,
    color: (app) => app.MetricsData[color],
    getMetricLabels: (app) => app[group][label],
  }));
});

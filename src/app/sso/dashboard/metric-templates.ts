import type { ColorField, MetricField, MetricLabel, SsoApp } from '../sso-app';
import type { License, Unit } from './sso-filter';

/** Describes one of an application's fifteen license metrics. */
export interface MetricTemplate {
  licenseType: License;
  unitType: Unit;
  /** Metric by which the applications are sorted if this license type and unit are selected. */
  field: MetricField;
  /** Returns the color code sent by the server. */
  color: (app: SsoApp) => number | undefined;
  getMetricLabels: (app: SsoApp) => MetricLabel;
}

// Columns: license type, group in `SsoApp`, name in the `color_` fields, name in the value fields,
// and the field with the number of licenses. The server uses different names for the same license
// type.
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

/*
 * Checks the texts that license metrics turn into, one table row per case. A row names a metric
 * group, a unit and the raw metrics. The expected string holds both label texts and the license
 * cost, joined by bars. Many rows spread one of the three base sets and override single fields, so
 * the row shows what makes its result differ.
 */
import { expect, it } from 'vitest';
import { appOf } from './apps.fixture';
import type { AppMetrics, MetricGroup, MetricGroupName } from './sso-app';

/**
 * A set-up application with a yearly price. It contains no money totals, so a row that doesn't add
 * one reads it as -1, which is why ComplianceNeed gives "N/A".
 */
const yearly = {
  LicensesPurchased: 30,
  LicensesAssigned: 20,
  LicensesUsed: 10,
  CostPerLicense: 100,
  AnnualCostPerLicense: 1200,
};
/**
 * A price above 0 together with a yearly cost of -1 counts as a one-time fee.
 */
const once = { ...yearly, CostPerLicense: 50, AnnualCostPerLicense: -1 };
/**
 * A yearly cost of 0 is still displayed, as "$0 yearly". Only -1 leaves the cost empty.
 */
const free = { ...yearly, CostPerLicense: 0, AnnualCostPerLicense: 0 };

// prettier-ignore
it.each<[MetricGroupName, keyof MetricGroup, AppMetrics | undefined, string]>([
  ['Owned', 'currency', undefined, 'N/A|License Not Setup|'],
  ['Assigned', 'count', { LicensesAssigned: -1 }, 'N/A|License Not Setup|'],
  ['Owned', 'currency', { ...yearly, Owned_MonValue: 1234567.5 }, '$1,234,568|annually purchased|$1,200 yearly'],
  ['Owned', 'currency', { ...once, Owned_MonValue: 250 }, '$250|in one time fee|$50 one time'],
  ['Owned', 'currency', free, 'Free|30 users|$0 yearly'],
  ['Owned', 'currency', { ...free, AnnualCostPerLicense: -1, LicensesAssigned: 0 }, 'Free|License Not Setup|'],
  ['Assigned', 'currency', { ...yearly, Assigned_MonValue: 24000 }, '$24,000| yearly|$1,200 yearly'],
  ['Assigned', 'currency', { ...yearly, LicensesAssigned: 0 }, 'N/A|No Licenses Assigned|$1,200 yearly'],
  ['Used', 'currency', { ...once, Used_MonValue: 500 }, '$500| in one time fee|$50 one time'],
  ['Used', 'currency', { ...free, LicensesUsed: 0, Used_MonValue: 0 }, '$0|No Licenses Used|$0 yearly'],
  ['Used', 'currency', { LicensesPurchased: 10, LicensesUsed: 0, CostPerLicense: -1 }, 'N/A|No Licenses Used|'],
  ['Used', 'currency', { ...yearly, Used_MonValue: -1 }, 'N/A|License Not Setup|$1,200 yearly'],
  ['ComplianceNeed', 'currency', yearly, 'N/A|License Not Setup|$1,200 yearly'],
  ['Used', 'percent', { Used_Percent: 12.9 }, '12.9%|Licenses Used|'],
  ['NotUsed', 'percent', { Savings_Percent: 12.9 }, '12%|Licenses Not Used|'],
  ['NotUsed', 'percent', { Savings_Percent: 1 }, '1%|All licenses used|'],
  ['NotUsed', 'percent', { Savings_Percent: -40.5 }, '-40%|All licenses used|'],
  ['NotUsed', 'currency', { ...yearly, Savings_MonValue: 900 }, '$900| in potential savings|$1,200 yearly'],
  ['NotUsed', 'currency', once, 'N/A|One time license|$50 one time'],
  ['NotUsed', 'currency', { ...once, LicensesUsed: 31 }, 'N/A|All licenses used|$50 one time'],
  ['ComplianceNeed', 'currency', free, 'N/A|License Not Setup|$0 yearly'],
  ['ComplianceNeed', 'currency', { ...once, LicensesAssigned: 32, Needed_MonValue: 100 }, '$100| in needed Licenses|$50 one time'],
  ['ComplianceNeed', 'count', { Needed_Count: 1 }, '1|Licenses Needed|'],
  ['ComplianceNeed', 'percent', { Needed_Percent: 1 }, '1%|No Licenses Needed|'],
])('labels %s by %s: %j', (group, unit, metrics, texts) => {
  const { label1, label2, CostPerLicense } = appOf('Wiki', {}, metrics)[group][unit];
  // An empty cost leaves a bar at the end, and the spaces at the start of some captions count too.
  expect([label1, label2, CostPerLicense].join('|')).toBe(texts);
});

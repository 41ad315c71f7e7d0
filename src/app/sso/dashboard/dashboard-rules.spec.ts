import { expect, it } from 'vitest';
import { appOf, joinedAppNames } from '../apps.fixture';
import type { AppMetrics } from '../sso-app';
import { sortAppsViewBy } from './app-order';
import { appSheetRow } from './apps-export';
import { metricFigures, type ViewOption } from './metric-figures';
import type { License, Unit } from './sso-filter';

const apps = [
  appOf(
    'Open',
    { CredentialsPopulated: false, LastLoginDate: '2023-09' },
    { LastLoginDays: 1, LicensesPurchased: 99 },
  ),
  appOf('unknown'),
  appOf('Ant', { LastLoginDate: '2023-07' }, { LastLoginDays: 9, LicensesPurchased: 30 }),
  appOf('Few', { LastLoginDate: '2023-08' }, { LastLoginDays: 5, LicensesPurchased: 5 }),
  appOf('Zebra', {}, { LastLoginDays: -1, LicensesPurchased: 30 }),
  appOf('None', {}, { LastLoginDays: -1, LicensesPurchased: -1 }),
];

it.each<[License, Unit, string]>([
  ['Launched', 'Days', 'Few Ant None unknown Zebra Open'],
  ['Owned', 'Count', 'Zebra Ant Few None unknown Open'],
  ['Alpha', 'Days', 'Ant Few None unknown Zebra Open'],
])('sorts by %s in %s', (license, unit, names) => {
  expect(joinedAppNames(sortAppsViewBy(apps, license, unit))).toBe(names);
});

// prettier-ignore
it.each<[ViewOption, AppMetrics, string | undefined]>([
  ['list', { LastLoginDays: 1 }, '1 Day Since Launched 8/03/2023 danger'],
  ['detail', { LastLoginDays: 1, color_LastLaunched_Days: 3 }, '1 Days Since Launched 8/03/2023 danger'],
  ['detail', { LastLoginDays: 0, color_LastLaunched_Days: 3 }, 'Today Launched 8/03/2023 success'],
  ['detail', { LastLoginDays: 0, color_LastLaunched_Days: 0 }, undefined],
  ['detail', { LastLoginDays: -1, color_LastLaunched_Days: 0 }, 'Never Launched'],
  ['list', {}, undefined],
])('shows the last launch in the %s view for %j', (view, metrics, text) => {
  const app = appOf('Wiki', { LastLoginDate: '2023-08-03T12:00:00' }, metrics);
  const shown = metricFigures(app, view, 'Launched', 'Days').find(({ isSecondary }) => !isSecondary);
  expect(shown && [shown.label1, shown.label2, shown.note, shown.color].join(' ').trim()).toBe(text);
});

it('highlights the selected figure in the color that the server specifies', () => {
  const app = appOf('Wiki', {}, { LastLoginDays: 3, Used_Percent: 40, color_Used_Percent: 2 });
  const asked = { label1: '40%', color: 'warning' };
  expect(metricFigures(app, 'detail', 'Used', 'Percent')).toMatchObject([asked]);
  const row = metricFigures(app, 'list', 'Used', 'Percent');
  expect(row).toHaveLength(6);
  expect(row.filter(({ isSecondary }) => !isSecondary)).toMatchObject([asked]);
});

it('does not export the password and the keys', () => {
  const more = { targetPassword: 'secret', FormSignatureKey: 'secret' };
  const row = appSheetRow(
    appOf('Wiki', { Password: 'secret', AccessKey: 'secret', TargetUser: 'ann', ...more }),
  );
  expect(row).toMatchObject({ Name: 'Wiki', TargetUser: 'ann', Owned: 'N/A' });
  expect(JSON.stringify(row)).not.toMatch(/secret|Password|AccessKey/);
});

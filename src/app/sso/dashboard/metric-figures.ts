import { MetricColor, type MetricLabel, type SsoApp } from '../sso-app';
import { templates } from './metric-templates';
import type { License, Unit } from './sso-filter';

export type ViewOption = 'detail' | 'list';

/** License metric or last launch, as displayed on the dashboard. */
export interface MetricFigure extends Omit<MetricLabel, 'CostPerLicense'> {
  /** Cost of one license, or the date of the last launch. */
  note: string;
  /** CSS class of the color. Empty for gray. */
  color: string;
  /** Whether the figure is less prominent, because the user has selected another one. */
  isSecondary: boolean;
}

const figureColors: Partial<Record<number, string>> = {
  [MetricColor.green]: 'success',
  [MetricColor.yellow]: 'warning',
  [MetricColor.red]: 'danger',
};

/**
 * Returns the figures to display for an application. The detail view shows only the selected
 * figure. The list view shows the last launch and all five figures in the selected unit.
 */
export function metricFigures(
  app: SsoApp,
  view: ViewOption,
  license: License,
  unit: Unit,
): MetricFigure[] {
  const launch =
    view === 'list' ? lastLaunchFigure(app) : unit === 'Days' && lastLaunchCardFigure(app);
  const metrics = templates
    .filter(({ unitType }) => unitType === (unit === 'Days' ? 'Currency' : unit))
    .filter(({ licenseType }) => view === 'list' || licenseType === license)
    .map(({ getMetricLabels, color, licenseType }) => ({
      ...getMetricLabels(app),
      note: getMetricLabels(app).CostPerLicense,
      color: figureColors[color(app) ?? MetricColor.grey] ?? '',
      isSecondary: licenseType !== license,
    }));
  const isSecondary = view === 'list' && license !== 'Launched';
  return launch ? [{ ...launch, isSecondary }, ...metrics] : metrics;
}

function lastLaunchFigure({ MetricsData: { LastLoginDays: days }, LastLoginDate }: SsoApp) {
  if (days === -1) return { label1: 'Never', label2: 'Launched', note: '', color: '' };
  if (typeof days !== 'number' || days < 0) return undefined;
  const since = days === 1 ? 'Day Since Launched' : 'Days Since Launched';
  const [label1, label2] = days ? [String(days), since] : ['Today', 'Launched'];
  return { label1, label2, note: launchDate(LastLoginDate), color: 'danger' };
}

/**
 * Returns the last launch for the detail view. The server's color must be gray if the application
 * was never launched, and otherwise red. If it isn't, the data is inconsistent, and the function
 * returns undefined.
 */
function lastLaunchCardFigure(app: SsoApp) {
  const { LastLoginDays: days, color_LastLaunched_Days: color } = app.MetricsData;
  const cell = lastLaunchFigure(app);
  if (!cell || color !== (days === -1 ? MetricColor.grey : MetricColor.red)) return undefined;
  if (days === 0) return { ...cell, color: 'success' };
  return days === 1 ? { ...cell, label2: 'Days Since Launched' } : cell;
}

const dates = new Intl.DateTimeFormat('en-US', {
  month: 'numeric',
  day: '2-digit',
  year: 'numeric',
});

function launchDate(text: SsoApp['LastLoginDate']) {
  const date = new Date(text || NaN);
  return isNaN(date.getTime()) ? '' : dates.format(date);
}

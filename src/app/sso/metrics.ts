/*
 * Turns the raw license metrics of an application into label texts. An application starts with
 * "N/A" labels from `toSsoApp`, which `ApplyMetrics` replaces once there are metrics, or
 * `withoutMetrics` if they failed to load. `ApplyMetrics` reads the metrics through a function
 * that yields -1 for omitted fields, derives flags from them, lets `groupTexts` choose a figure
 * and a caption for each group and unit, and adds the license cost. Nothing here changes its
 * arguments, so callers must use the returned application.
 */
import type {
  AppMetrics,
  MetricField,
  MetricFlags,
  MetricGroup,
  MetricGroupName,
  PortalRecord,
  SsoApp,
} from './sso-app';

type LabelTexts = readonly [figure: string, caption: string];
/**
 * Label texts of a license metric in each unit: currency, count and percent. If a text is
 * undefined, the label shows the text that applies to the entire application, such as "Free".
 */
type GroupTexts = Record<keyof MetricGroup, LabelTexts | undefined>;
type MetricReader = (field: MetricField) => number;

const nc1 = 'N/A';
const nc2 = 'License Not Setup';
const NOT_SET_UP: LabelTexts = [nc1, nc2];

const numberFormat = new Intl.NumberFormat('en-US');
/**
 * Rounds to whole units, so 1234567.5 becomes "1,234,568".
 */
const wholeNumberFormat = new Intl.NumberFormat('en-US', { maximumFractionDigits: 0 });

export const currencyFormat = (value: number, symbol = '$') =>
  symbol + wholeNumberFormat.format(value);

/** Returns a metric, or -1 if the server has omitted it. The value -1 means "not set up". */
export const metricValue = (metrics: AppMetrics, field: MetricField) => metrics[field] ?? -1;

export function toSsoApp(record: PortalRecord): SsoApp {
  return { ...record, MetricsData: {}, ...sameLabelForAll(nc1, nc2) };
}

/** Labels all metrics as unavailable. Used if the metrics failed to load. */
export function withoutMetrics(app: SsoApp): SsoApp {
  return { ...app, ...sameLabelForAll("Couldn't load", '') };
}

/**
 * The five groups share one object, and so do their three units. Replace these labels instead of
 * changing them in place, or the change shows up in every group.
 */
function sameLabelForAll(label1: string, label2: string): Record<MetricGroupName, MetricGroup> {
  const label = { label1, label2, CostPerLicense: '' };
  const group = { currency: label, count: label, percent: label };
  return { Owned: group, Assigned: group, Used: group, NotUsed: group, ComplianceNeed: group };
}

export function ApplyMetrics(app: SsoApp, metrics: AppMetrics | undefined): SsoApp {
  // Without metrics, the application keeps the labels it already has.
  if (!metrics) return app;
  const figure: MetricReader = (field) => metricValue(metrics, field);
  const flags = metricFlags(figure);
  const { isConfigured, isFree, isAssigned, hasCost, isOneTime } = flags;

  // The caption counts the licenses bought, but appears only if some are assigned: 30 bought and
  // 20 assigned give "30 users".
  const freeFor = isAssigned ? `${figure('LicensesPurchased')} users` : nc2;
  const commonLabel: LabelTexts = isConfigured && isFree ? ['Free', freeFor] : NOT_SET_UP;
  const cost = isOneTime
    ? `${currencyFormat(figure('CostPerLicense'))} one time`
    : `${currencyFormat(figure('AnnualCostPerLicense'))} yearly`;
  // A free application may have no yearly cost. The value -1 must not be displayed as a price.
  const isPriced = hasCost && (isOneTime || figure('AnnualCostPerLicense') > -1);
  // The default value applies if a text is undefined. This is how a group falls back to the common
  // label.
  const label = ([label1, label2]: LabelTexts = commonLabel) => ({
    label1,
    label2,
    CostPerLicense: isPriced ? cost : '',
  });

  const groups = Object.entries(groupTexts(figure, flags)).map(([name, texts]) => [
    name,
    { currency: label(texts.currency), count: label(texts.count), percent: label(texts.percent) },
  ]);
  // `Object.fromEntries` loses the names of the keys. The cast holds because `groupTexts` returns
  // all five groups.
  const labelled = Object.fromEntries(groups) as Record<MetricGroupName, MetricGroup>;
  // The new labels must come after `app`, or its old ones would overwrite them.
  return { ...app, MetricsData: metrics, ...flags, ...labelled };
}

/**
 * The values 0 and -1 must stay distinct: a price of 0 is free, while -1 means there is no price.
 * A price of 50 with a yearly cost of -1 is a one-time fee. Even 0 purchased licenses count as
 * configured.
 */
function metricFlags(figure: MetricReader): MetricFlags {
  const isFree = figure('CostPerLicense') === 0;
  const hasCost = figure('CostPerLicense') !== -1;
  return {
    isConfigured: figure('LicensesPurchased') > -1,
    isAssigned: figure('LicensesAssigned') > 0,
    isFree,
    hasCost,
    isOneTime: !isFree && hasCost && figure('AnnualCostPerLicense') === -1,
    isUsed: figure('LicensesUsed') > 0,
  };
}

/**
 * Only currency texts can be undefined, so "Free" never replaces a count or a percentage.
 * ComplianceNeed doesn't use this fallback and shows "N/A" for free applications.
 */
function groupTexts(figure: MetricReader, flags: MetricFlags): Record<MetricGroupName, GroupTexts> {
  const { isConfigured, isAssigned, isFree, hasCost, isOneTime, isUsed } = flags;
  const isPaid = hasCost && !isFree;
  // If more licenses are used than bought, the savings are negative. Only -1 means "not set up".
  const unlessNotSetUp = (field: MetricField, texts: LabelTexts) =>
    figure(field) === -1 ? NOT_SET_UP : texts;
  const money = (field: MetricField, caption: string): LabelTexts =>
    unlessNotSetUp(field, [currencyFormat(figure(field)), caption]);
  // Here 0 is a real figure and is displayed, but anything below 0 counts as not set up.
  const count = (field: MetricField, caption: string): LabelTexts =>
    figure(field) > -1 ? [String(figure(field)), caption] : NOT_SET_UP;
  const percent = (field: MetricField, caption: string): LabelTexts =>
    figure(field) > -1 ? [`${numberFormat.format(figure(field))}%`, caption] : NOT_SET_UP;
  const needed = (isNeeded: boolean, caption = 'Licenses Needed') =>
    isNeeded ? caption : 'No Licenses Needed';

  // The assignment is checked before the price, so a free application without assigned licenses
  // also gets this caption.
  function assignedMoney(): LabelTexts | undefined {
    if (!isAssigned) return [nc1, 'No Licenses Assigned'];
    const caption = isOneTime ? ' in one time fee' : ' yearly';
    return isPaid ? money('Assigned_MonValue', caption) : undefined;
  }
  // The order decides which text wins: missing setup, then no use, then the price. A free
  // application that nobody uses therefore shows "No Licenses Used" instead of "Free".
  function usedMoney(): LabelTexts | undefined {
    if (!isConfigured) return NOT_SET_UP;
    if (!isUsed) {
      const used = figure('Used_MonValue');
      return [used === -1 ? nc1 : `$${used}`, 'No Licenses Used'];
    }
    const caption = isOneTime ? ' in one time fee' : ' used annually';
    return isPaid ? money('Used_MonValue', caption) : undefined;
  }
  function savedMoney(): LabelTexts | undefined {
    // This comes first, so 31 licenses used out of 30 bought give "All licenses used" even for a
    // one-time fee. If both numbers are missing, both are -1 and the check doesn't apply.
    if (figure('LicensesPurchased') < figure('LicensesUsed')) return [nc1, 'All licenses used'];
    if (isOneTime) return [nc1, 'One time license'];
    return isConfigured && isPaid ? money('Savings_MonValue', ' in potential savings') : undefined;
  }
  const ownedCaption = isOneTime ? 'in one time fee' : 'annually purchased';
  // With 32 licenses assigned and 30 bought, some are needed. Equal numbers need none.
  const isShort = figure('LicensesAssigned') > figure('LicensesPurchased');
  // The figure is cut, not rounded: 12.9 shows as "12%" and -40.5 as "-40%". For -0.5,
  // `Math.trunc` returns -0, which `|| 0` turns into 0 to avoid "-0%". The caption uses the uncut
  // value, so 1.5 still counts as unused licenses.
  const saved = figure('Savings_Percent');
  // Check the count as well, because ten missing licenses out of a thousand are only 1%.
  const isNeeded = figure('Needed_Count') > 0 || figure('Needed_Percent') > 1;

  return {
    Owned: {
      currency: isConfigured && isPaid ? money('Owned_MonValue', ownedCaption) : undefined,
      count: count('LicensesPurchased', 'Licenses Owned'),
      percent: percent('Owned_Percent', 'Licenses Owned'),
    },
    Assigned: {
      currency: assignedMoney(),
      count: count('LicensesAssigned', 'Licenses Assigned'),
      percent: percent('Assigned_Percent', 'Licenses Assigned'),
    },
    Used: {
      currency: usedMoney(),
      count: isConfigured ? count('LicensesUsed', 'Licenses Used') : NOT_SET_UP,
      percent: percent('Used_Percent', 'Licenses Used'),
    },
    NotUsed: {
      currency: savedMoney(),
      count: unlessNotSetUp('Savings_Count', [
        String(figure('Savings_Count')),
        'Licenses Not Used',
      ]),
      percent: unlessNotSetUp('Savings_Percent', [
        `${numberFormat.format(Math.trunc(saved) || 0)}%`,
        saved > 1 ? 'Licenses Not Used' : 'All licenses used',
      ]),
    },
    ComplianceNeed: {
      currency:
        isConfigured && isPaid
          ? money('Needed_MonValue', needed(isShort, ' in needed Licenses'))
          : NOT_SET_UP,
      count: count('Needed_Count', needed(isNeeded)),
      percent: percent('Needed_Percent', needed(isNeeded)),
    },
  };
}

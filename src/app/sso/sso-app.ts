import { shortenList } from '../core/formats/shorten-list';

export type AppId = number | string;

/** Application of the user, as returned by the server. */
export interface PortalRecord {
  Id: AppId;
  SsoEnterpriseInstanceId?: AppId;
  Name: string;
  Description?: string | null;
  TargetSiteUrl?: string | null;
  SmallImageFileName?: string | null;
  /** Comma-separated tags. `Tags` are set by the user, `EnterpriseTags` by the company. */
  Tags?: string | null;
  EnterpriseTags?: string | null;
  IsOIDCAuth?: boolean;
  IsSAML2Auth?: boolean;
  isWebFormAuth?: boolean;
  /**
   * Key that loads and decrypts the stored credentials without a token. It must be kept as secret
   * as the password.
   */
  AccessKey: string;
  TargetUser?: string | null;
  Password?: string | null;
  CredentialsPopulated?: boolean;
  SharedCredentials?: boolean;
  AutoSignOnEnabled?: boolean;
  ShowCostEnabled?: boolean;
  Hidden?: boolean;
  isPersonalApp?: boolean;
  LastLoginDate?: string | null;
}

export type MetricField =
  | `Licenses${'Purchased' | 'Assigned' | 'Used'}`
  | `${'Owned' | 'Assigned' | 'Used' | 'Savings' | 'Needed'}_${'MonValue' | 'Percent'}`
  | `${'Savings' | 'Needed'}_Count`
  | 'CostPerLicense'
  | 'AnnualCostPerLicense'
  | 'LastLoginDays';

export type ColorField =
  | `color_${'Bought' | 'Configured' | 'Used' | 'Savings' | 'Needed'}_${'Dollars' | 'Count' | 'Percent'}`
  | 'color_LastLaunched_Days';

/** License metrics of an application. The value -1 means "not set up". */
export type AppMetrics = { Id?: AppId } & Partial<Record<MetricField | ColorField, number>>;

export const MetricColor = { grey: 0, green: 1, yellow: 2, red: 3 } as const;

/** Value of a metric, its caption, and the cost of one license. */
export interface MetricLabel {
  label1: string;
  label2: string;
  CostPerLicense: string;
}

export type MetricGroup = Record<'currency' | 'count' | 'percent', MetricLabel>;
export type MetricGroupName = 'Owned' | 'Assigned' | 'Used' | 'NotUsed' | 'ComplianceNeed';

/** Facts about an application's licenses, derived from its metrics. */
export type MetricFlags = Record<
  'isConfigured' | 'isAssigned' | 'isFree' | 'hasCost' | 'isOneTime' | 'isUsed',
  boolean
>;

/** Application with its metrics, as used by the pages. */
export interface SsoApp
  extends PortalRecord, Record<MetricGroupName, MetricGroup>, Partial<MetricFlags> {
  MetricsData: AppMetrics;
  /** Whether the user has opened the application, and hasn't closed it yet. */
  visited?: boolean;
  /** Whether the application is selected on the edit page. */
  checked?: boolean;
}

/** Application in the company's catalog, which the user can add. */
export interface CatalogueEntry extends Pick<
  PortalRecord,
  'AccessKey' | 'Name' | 'Description' | 'SmallImageFileName' | 'Tags' | 'EnterpriseTags'
> {
  /** Whether the user already has an application with this name. */
  AlreadyInstalled?: boolean;
}

/** Returns the names of the applications for use in a message. A long list is shortened. */
export function appNames(apps: readonly Pick<PortalRecord, 'Name'>[]) {
  return shortenList(apps.map(({ Name }) => Name));
}

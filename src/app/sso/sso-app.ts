import { firstFew } from '../core/formats/first-few';

export type AppId = number | string;

/** An application as the server lists it. */
export interface PortalRecord {
  Id: AppId;
  SsoEnterpriseInstanceId?: AppId;
  Name: string;
  Description?: string | null;
  TargetSiteUrl?: string | null;
  SmallImageFileName?: string | null;
  /** The person's own tags and the company's, each joined by commas. */
  Tags?: string | null;
  EnterpriseTags?: string | null;
  IsOIDCAuth?: boolean;
  IsSAML2Auth?: boolean;
  isWebFormAuth?: boolean;
  /** Fetches the stored credentials without any token, and decrypts them: as secret as the password. */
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

/** An application's figures. Wherever -1 stands, nothing is set up. */
export type AppMetrics = { Id?: AppId } & Partial<Record<MetricField | ColorField, number>>;

export const MetricColor = { grey: 0, green: 1, yellow: 2, red: 3 } as const;

/** A figure, its caption, and what one licence costs. */
export interface MetricLabel {
  label1: string;
  label2: string;
  CostPerLicense: string;
}

export type MetricGroup = Record<'currency' | 'count' | 'percent', MetricLabel>;
export type MetricGroupName = 'Owned' | 'Assigned' | 'Used' | 'NotUsed' | 'ComplianceNeed';

/** What the figures say about an application's licences. */
export type MetricFlags = Record<
  'isConfigured' | 'isAssigned' | 'isFree' | 'hasCost' | 'isOneTime' | 'isUsed',
  boolean
>;

/** An application as the pages hold it. */
export interface SsoApp
  extends PortalRecord, Record<MetricGroupName, MetricGroup>, Partial<MetricFlags> {
  MetricsData: AppMetrics;
  /** Launched since the sign-in. */
  visited?: boolean;
  /** Selected on the edit page. */
  checked?: boolean;
}

/** An application that the person may add. */
export interface CatalogueEntry extends Pick<
  PortalRecord,
  'AccessKey' | 'Name' | 'Description' | 'SmallImageFileName' | 'Tags' | 'EnterpriseTags'
> {
  /** They have one of this name. */
  AlreadyInstalled?: boolean;
}

/** For a message. */
export function appNames(apps: readonly Pick<PortalRecord, 'Name'>[]) {
  return firstFew(apps.map(({ Name }) => Name));
}

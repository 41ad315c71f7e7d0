/*
 * Defines the reports of the report center, their categories and the filters that each report
 * offers. Small helpers build the filters, and `centerReports` combines them with reports that
 * cover the special cases: failing filters, no filters and a refused report. Reports refer to
 * their category by ID.
 */
import type { ReportFilter } from '../../src/app/core/api/reports/report.service.ts';

/**
 * Each name gets the number at the same position, so DATE is 4 and UNIT is 8. Both lists must keep
 * the same order and length.
 */
const [SORT_BY, SORT_BY_ASC, TEXT, NUMBER, DATE, OPTIONS, DOMAIN, USER_ID, UNIT] = [
  0, 1, 2, 3, 4, 5, 6, 7, 8,
] as const;

export const reportCategories = [
  { id: 401, name: 'Accounts', icon: 'account-key-outline' },
  { id: 402, name: 'Campaigns', shortName: 'Camp.', icon: 'bullhorn-outline' },
];

export interface CenterReport {
  id: number;
  categoryId: number;
  name: string;
  /** If undefined, loading the filters fails. */
  filters?: ReportFilter[];
  /** Message that explains why the report has no filters. */
  message?: string;
  /** Error message if the report can't be generated. */
  refusal?: string;
}

function filter(
  id: string,
  description: string,
  filterType: ReportFilter['filterType'],
  choices?: Record<string, string>,
): ReportFilter {
  // Stays undefined without choices. Keys that look like whole numbers come first in ascending
  // order, however they are written; other keys keep their order.
  const options =
    choices && Object.entries(choices).map(([value, description]) => ({ value, description }));
  return { id, description, filterType, isRequired: false, options };
}
/**
 * Returns a copy, so a filter that several reports share stays optional in the others.
 */
const required = (optional: ReportFilter) => ({ ...optional, isRequired: true });

/**
 * Reports 412, 413 and 425 share this one array. Changing it in place would change all three.
 */
const byName = [filter('name', 'Name', TEXT)];
const dates = [filter('START_DATE', 'Start Date', DATE), filter('END_DATE', 'End Date', DATE)];

/**
 * Report 423 omits `filters`, so loading them fails. Report 424 has an empty list instead, which
 * loads and comes with a message.
 */
export const centerReports: CenterReport[] = [
  { id: 412, categoryId: 401, name: 'accounts by system', filters: byName },
  { id: 413, categoryId: 401, name: 'Zero logins', filters: byName },
  {
    id: 411,
    categoryId: 401,
    name: 'Expired Accounts',
    filters: [
      filter('SORT_BY', 'Sort By', SORT_BY, { expiration: 'Expiration Date', name: 'Name' }),
      filter('SORT_BY_ASC', 'Sort Order', SORT_BY_ASC),
      ...dates,
      filter('DOMAIN', 'Domain', DOMAIN),
      filter('ORGANIZATION_UNIT', 'Organizational Unit', UNIT),
      filter('USER_ID', 'User', USER_ID),
      filter('status', 'Status', OPTIONS, { active: 'Active', disabled: 'Disabled' }),
      required(filter('reason', 'Reason', OPTIONS, { left: 'Left', ended: 'Contract ended' })),
    ],
  },
  {
    id: 421,
    categoryId: 402,
    name: 'Campaign Progress',
    filters: [
      filter('name', 'Name', TEXT),
      ...dates,
      filter('DATE_RANGE', 'Date Range', OPTIONS, { '7': 'Last 7 days', '30': 'Last 30 days' }),
      filter('atLeast', 'At Least Assignments', NUMBER),
    ],
  },
  {
    id: 422,
    categoryId: 402,
    name: 'Open Assignments on a Day',
    filters: [required(filter('AS_OF', 'As Of', DATE))],
  },
  { id: 423, categoryId: 402, name: 'Reviewer Workload' },
  {
    id: 424,
    categoryId: 402,
    name: 'Revoked Access',
    filters: [],
    message: 'This report is being revised.',
  },
  {
    id: 425,
    categoryId: 402,
    name: 'Whole Campaign History',
    filters: byName,
    refusal: 'This report is too large for the queue.',
  },
];

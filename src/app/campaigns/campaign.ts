import type { DecisionConfig } from '../core/constants/assignment-decisions';

export const CAMPAIGN_DASHBOARD = '/ag/campaign/dashboard';
/**
 * Returns the URL of the wizard for editing a campaign. Omit the ID for a new campaign. The unsaved
 * changes of each campaign are stored under its URL.
 */
export const campaignWizardUrl = (id?: string) => `/ag/campaign/create${id ? `?id=${id}` : ''}`;
export const CAMPAIGNS_NOT_AVAILABLE = 'Campaign module is not available yet.';

export const CAMPAIGNS_NOT_LOADED =
  'An error occurred while trying to load the campaigns. Please, check your internet connection.';

export const CampaignStatus = {
  SCHEDULED: 0,
  IN_PROCESS: 1,
  PAUSED: 2,
  CANCELLED: 3,
  CLOSED: 4,
  SNAPSHOT_FAILED: 5,
} as const;
export type CampaignStatus = (typeof CampaignStatus)[keyof typeof CampaignStatus];

/** Display names. The index is the `CampaignStatus`. */
export const campaignStatusNames = [
  'Scheduled',
  'In Process',
  'Paused',
  'Cancelled',
  'Closed',
  'Snapshot Failed',
];

/**
 * Campaign types, as the server knows them. An `LCM` campaign audits the identity store, and an
 * `IMPORT` campaign audits an uploaded file.
 */
export const CampaignType = { LCM: 1, IMPORT: 2 } as const;

/**
 * Campaign types that the user can select in the wizard. Without its decimals, each value is the
 * server's `CampaignType`.
 */
export const CampaignPseudoType = { LCM: 1, CUSTOM_IMPORT: 2.1, STATIC_IMPORT: 2.2 } as const;
export type CampaignPseudoType = (typeof CampaignPseudoType)[keyof typeof CampaignPseudoType];

/**
 * Ways to determine the auditor or reviewer. For the last two, the user selects a group or a user.
 */
export const AnalystType = {
  NONE: 0,
  LCM_INHERITED: 1,
  PRIVILEGE_OWNER: 2,
  USER_CERTIFIED: 3,
  MANAGER_CERTIFIED: 4,
  SPECIFIC_GROUP: 5,
  SPECIFIC_USER: 6,
} as const;
export type AnalystType = (typeof AnalystType)[keyof typeof AnalystType];

/** Display names. The index is the `AnalystType`. */
export const analystTypeNames = [
  'None',
  'LCM Inherited',
  'Privilege Owner',
  'User Certified',
  'Manager Certified',
  'Specific Group',
  'Specific User',
];

export interface Campaign {
  id: number;
  campaignStatus: CampaignStatus;
  campaignTemplate: CampaignTemplate;
  owner: { name: string; domain: string; userId: string };
  startDate: string;
  endDate: string;
  snapshotDate?: string | null;
  snapshotMessage?: string | null;
  totalAssignments: number;
  assignmentsCompleted: number;
}

/** Request body for creating a campaign. */
export interface NewCampaign {
  /** ID of the import. Only set if the campaign audits an uploaded file. */
  assignmentImportId?: number;
  campaignTemplateId: number;
  startDate: string;
  endDate: string;
  snapshotDate: string;
  /** Content of the uploaded file as Base64, without the prefix of a data URL. */
  file?: string;
  evidencesIds: (number | string)[];
}

/**
 * Settings of a campaign. The server may return other fields too, and expects them back unchanged.
 */
export interface CampaignTemplate {
  id?: number;
  allowEmptyValuesInRequiredAGProperties: boolean;
  /** Roles and privileges whose assignment to users is reviewed. */
  auditItems: AuditItem[];
  auditorAnalystType: AnalystType;
  autoRevokeUndecided: boolean;
  /** A `CampaignPseudoType` in the wizard, and a `CampaignType` in requests and responses. */
  campaignType: number;
  decisionsConfig: DecisionConfig[];
  description: string;
  evidenceAllowed: boolean;
  multiSelectAllowed: boolean;
  name: string;
  performDeltaAudits: boolean;
  remediationBehaviour: number;
  repeatCycle: number;
  reviewerAnalystType: AnalystType;
  /**
   * Whether auditors and reviewers see the privileges that a role includes, so that they can
   * acknowledge them.
   */
  showPrivilegesAssigned: boolean;
  /** Whether the campaign has reviewers in addition to auditors. */
  useReviewers: boolean;
  auditItemFilters: AuditItemFilter[];
  /** ID of a user, or name of a group. */
  auditorUserId?: string | null;
  auditorDomain?: string | null;
  reviewerUserId?: string | null;
  reviewerDomain?: string | null;
}

export interface AuditItem {
  /** ID of a `ThingToAuditNode`, as a string. */
  sourceId: string;
  /** Type of the node. The server uses 1 for "ROLE" and 2 for "PRIVILEGE". */
  entitlementType: string | number;
}

/**
 * A node in the tree of roles and privileges: a role, a privilege, or a folder that contains them.
 */
export interface ThingToAuditNode {
  id: number | string;
  /** "ROLE", "PRIVILEGE", or any other value for a folder. */
  type: string;
  name: string;
  children: ThingToAuditNode[];
  enabled: boolean;
  visible: boolean;
  deleted: boolean;
}

/** Limits the campaign to users who have this value, such as a certain city. */
export interface AuditItemFilter {
  auditItemFilterType: AuditItemFilterType;
  value: string;
}

export const AuditItemFilterType = {
  AccountDisabled: 0,
  City: 1,
  Company: 2,
  Country: 3,
  Department: 4,
  Division: 5,
  Domain: 6,
  Email: 7,
  EmployeeNumber: 8,
  Enrolled: 9,
  FullName: 10,
  LogonName: 11,
  ManagerDisplayName: 12,
  ManagerEmail: 13,
  Office: 14,
  Ou: 15,
  State: 16,
  Title: 17,
  User: 18,
} as const;
export type AuditItemFilterType = (typeof AuditItemFilterType)[keyof typeof AuditItemFilterType];

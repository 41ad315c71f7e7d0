import type { DecisionConfig } from '../core/constants/assignment-decisions';

export const CAMPAIGN_DASHBOARD = '/ag/campaign/dashboard';
/** What is entered for a campaign is kept by this name: for the one that is edited, or for the new one. */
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

/** By their numbers. */
export const campaignStatusNames = [
  'Scheduled',
  'In Process',
  'Paused',
  'Cancelled',
  'Closed',
  'Snapshot Failed',
];

/** What the servers call the kinds of campaign. */
export const CampaignType = { LCM: 1, IMPORT: 2 } as const;

/** What people choose from. Without its fraction it is the `CampaignType`. */
export const CampaignPseudoType = { LCM: 1, CUSTOM_IMPORT: 2.1, STATIC_IMPORT: 2.2 } as const;
export type CampaignPseudoType = (typeof CampaignPseudoType)[keyof typeof CampaignPseudoType];

/** Who audits or reviews. The last two name a group or a person. */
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

/** By their numbers. */
export const analystTypeNames = [
  'None',
  'LCM Inherited',
  'Privilege Owner',
  'User Certified',
  'Manager Certified',
  'Specific Group',
  'Specific User',
];

/** One round of a review, as the server tells it. */
export interface Campaign {
  id: number;
  campaignStatus: CampaignStatus;
  campaignTemplate: CampaignTemplate;
  owner: { name: string; domain: string; userId: string };
  startDate: string;
  endDate: string;
  snapshotDate?: string | null;
  /** How the snapshot went. */
  snapshotMessage?: string | null;
  totalAssignments: number;
  assignmentsCompleted: number;
}

/** What is sent to start a campaign. */
export interface NewCampaign {
  /** Only for what an import lists. */
  assignmentImportId?: number;
  campaignTemplateId: number;
  startDate: string;
  endDate: string;
  snapshotDate: string;
  /** The import's file in Base64, without a prefix. */
  file?: string;
  evidencesIds: (number | string)[];
}

/** What is audited, for whom and by whom. The server may keep more in it, which goes back as it came. */
export interface CampaignTemplate {
  id?: number;
  allowEmptyValuesInRequiredAGProperties: boolean;
  auditItems: AuditItem[];
  auditorAnalystType: AnalystType;
  autoRevokeUndecided: boolean;
  /** A `CampaignPseudoType` while people choose, a `CampaignType` at the server. */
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
  /** For people to acknowledge what a role brings with it. */
  showPrivilegesAssigned: boolean;
  useReviewers: boolean;
  auditItemFilters: AuditItemFilter[];
  /** The person's id, or the name of the group. */
  auditorUserId?: string | null;
  auditorDomain?: string | null;
  reviewerUserId?: string | null;
  reviewerDomain?: string | null;
}

export interface AuditItem {
  /** The id of a `ThingToAuditNode`, as text. */
  sourceId: string;
  /** The node's type; at the server 1 for "ROLE" and 2 for "PRIVILEGE". */
  entitlementType: string | number;
}

/** A role, a privilege, or what holds them together. */
export interface ThingToAuditNode {
  id: number | string;
  /** "ROLE", "PRIVILEGE", or another word for what only holds others. */
  type: string;
  name: string;
  children: ThingToAuditNode[];
  enabled: boolean;
  visible: boolean;
  deleted: boolean;
}

/** Of all people, only those with this value. */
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

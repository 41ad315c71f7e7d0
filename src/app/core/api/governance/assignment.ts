import type { RecordKey } from '../../events/record-changes';
import type {
  AssignmentDecisionType,
  DecisionConfig,
  DecisionMakerType,
} from '../../constants/assignment-decisions';

/** Something that somebody has, for a reviewer or an auditor to confirm. */
export interface Assignment {
  id: number;
  /** Whether it waits for the auditor. Absent where the server gives `decisionMakerType` instead. */
  isAuditorDecision?: boolean;
  decisionMakerType?: DecisionMakerType;
  /** Otherwise it can only be read. */
  userCanMakeDecision: boolean;
  /** Null while it is undecided. */
  lastDecisionType: AssignmentDecisionType | null;
  lastDecisionJustification?: string | null;
  /** Null before the first of them. */
  flags: AssignmentFlags | null;
  entitlement: { name: string; isCritical?: boolean };
  user?: AssignmentUser | null;
  /** Absent when nobody asked for it. */
  request?: AssignmentRequest | null;
  campaign: AssignmentCampaign;
  /** The account as its system describes it. */
  connectorAttributes?: { attributeName: string; attributeValue?: string | null }[] | null;
}

/** By what all lists know an assignment of this server. */
export function assignmentRecordKey({ id }: Pick<Assignment, 'id'>): RecordKey {
  return { kind: 'review', id };
}

/** The signed-in person's own marks. */
export interface AssignmentFlags {
  read: boolean;
  flagged: boolean;
}

/** Who has it. */
export interface AssignmentUser {
  domain?: string | null;
  userId?: string | null;
  name?: string | null;
  email?: string | null;
  title?: string | null;
  department?: string | null;
  city?: string | null;
  state?: string | null;
}

/** How it was once asked for. */
export interface AssignmentRequest {
  requestingUserDomain?: string | null;
  requestingUserAccount?: string | null;
  requestingUserDisplayName?: string | null;
  requestingUserEmail?: string | null;
  requestJustification?: string | null;
  workflows?: AssignmentRouteStep[] | null;
}

export interface AssignmentRouteStep {
  /** Several entries can share a step. */
  routeOrder: number;
  userDomain?: string | null;
  userId?: string | null;
  /** "N/A" for a route without an approver. */
  userName?: string | null;
  userEmail?: string | null;
  userTitle?: string | null;
  /** 0 is approved; 2 and -1 are no decision. */
  actionType: number;
  comment?: string | null;
  actionDate?: string | null;
}

export interface AssignmentCampaign {
  id: number;
  owner: { userId: string; domain: string };
  startDate?: string | null;
  endDate: string;
  snapshotDate?: string | null;
  campaignTemplate: {
    name: string;
    /** May hold markup. */
    description?: string | null;
    /** 1 for accounts and rights of the company's directory, 2 for those of a file. */
    campaignType?: number;
    decisionsConfig?: DecisionConfig[] | null;
  };
}

export interface AssignmentDecision {
  idAssignment: number;
  decisionType: AssignmentDecisionType;
  decisionMakerType: DecisionMakerType;
  isSensitive: boolean;
  justification: string;
  evidencesIds: (number | string)[];
  reassignToDomain?: string;
  reassignToUserId?: string;
  /** The user id once more. */
  reassignToName?: string;
}

/** One decision on several. The server wants these names in capitals. */
export interface AssignmentsDecision {
  EvidencesIds: (number | string)[];
  IdAssignments: number[];
  IsSensitive: boolean;
  DecisionMakerType: DecisionMakerType;
  Justification: string;
  ReassignToDomain?: string;
  ReassignToUserId?: string;
  DecisionType: AssignmentDecisionType;
}

/** What was decided on an assignment in one campaign. */
export interface Attestation {
  campaignName: string;
  auditDecision?: AttestationStep | null;
  reviewerDecision?: AttestationStep | null;
}

export interface AttestationStep {
  decisionMakerDomain: string;
  decisionMakerUserId: string;
  decisionType?: AssignmentDecisionType | null;
  reassignToUser?: { name?: string | null } | null;
  isSensitive?: boolean;
  justification?: string | null;
  decisionDate?: string | null;
}

export interface UploadedEvidence {
  /** Base64 without a prefix. */
  data: string;
  contentType: string;
}

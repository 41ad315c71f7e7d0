import type { RecordKey } from '../../events/record-changes';
import type {
  AssignmentDecisionType,
  DecisionConfig,
  DecisionMakerType,
} from '../../constants/assignment-decisions';

/** Access that a user has, and that a reviewer or auditor must confirm or revoke. */
export interface Assignment {
  id: number;
  /**
   * True if the auditor must decide, false if the reviewer must. If undefined, see
   * `decisionMakerType`.
   */
  isAuditorDecision?: boolean;
  decisionMakerType?: DecisionMakerType;
  /** If false, the assignment is read-only. */
  userCanMakeDecision: boolean;
  /** Null until a decision has been made. */
  lastDecisionType: AssignmentDecisionType | null;
  lastDecisionJustification?: string | null;
  /** Null until the user reads or flags the assignment. */
  flags: AssignmentFlags | null;
  entitlement: { name: string; isCritical?: boolean };
  user?: AssignmentUser | null;
  /** Undefined or null if the user received the access without a request. */
  request?: AssignmentRequest | null;
  campaign: AssignmentCampaign;
  /** Attributes of the account in its system. */
  connectorAttributes?: { attributeName: string; attributeValue?: string | null }[] | null;
}

export function assignmentRecordKey({ id }: Pick<Assignment, 'id'>): RecordKey {
  return { kind: 'review', id };
}

/** Whether the signed-in user has read or flagged the assignment. */
export interface AssignmentFlags {
  read: boolean;
  flagged: boolean;
}

/** The user whose access is reviewed. */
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

/** The request through which the user received the access. */
export interface AssignmentRequest {
  requestingUserDomain?: string | null;
  requestingUserAccount?: string | null;
  requestingUserDisplayName?: string | null;
  requestingUserEmail?: string | null;
  requestJustification?: string | null;
  workflows?: AssignmentRouteStep[] | null;
}

export interface AssignmentRouteStep {
  /** Position in the approval route. Several entries can have the same position. */
  routeOrder: number;
  userDomain?: string | null;
  userId?: string | null;
  /** "N/A" if the route has no approver. */
  userName?: string | null;
  userEmail?: string | null;
  userTitle?: string | null;
  /** 0 means approved. 2 and -1 mean that no decision has been made. */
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
    /** May contain HTML. */
    description?: string | null;
    /**
     * 1 for accounts and permissions from the company's directory, 2 for those from an imported
     * file.
     */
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
  /** Same value as `reassignToUserId`. */
  reassignToName?: string;
}

/** One decision on several assignments. The server expects capitalized field names here. */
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

/** Decisions on an assignment in one campaign. */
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
  /** Base64 without the `data:` prefix. */
  data: string;
  contentType: string;
}

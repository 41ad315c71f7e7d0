/** Something that somebody has, for a reviewer or an auditor to confirm. */
export interface Assignment {
  id: number;
  /** Whether it waits for the auditor. */
  isAuditorDecision: boolean;
  decisionMakerType: number;
  lastDecisionType: number | null;
  flags: { read: boolean; flagged: boolean };
  entitlement: { name: string };
  user: { name: string };
  /** Absent when nobody asked for it. */
  request?: { requestingUserDisplayName: string };
  campaign: {
    endDate: string;
    owner: { userId: string; domain: string };
    campaignTemplate: { name: string; decisionsConfig: unknown };
  };
}

export interface AssignmentDecision {
  idAssignment: number;
  decisionType: number;
  decisionMakerType: number;
  isSensitive: boolean;
  justification: string;
  evidencesIds: (number | string)[];
  reassignToDomain?: string;
  reassignToUserId?: string;
  reassignToName?: string;
}

/** One decision on several. The server wants these names in capitals. */
export interface AssignmentsDecision {
  EvidencesIds: (number | string)[];
  IdAssignments: number[];
  IsSensitive: boolean;
  DecisionMakerType: number;
  Justification: string;
  ReassignToDomain?: string;
  ReassignToUserId?: string;
  DecisionType: number;
}

export interface AttestationStep {
  decisionMakerDomain: string;
  decisionMakerUserId: string;
  [field: string]: unknown;
}

export interface UploadedEvidence {
  /** Base64 without a prefix. */
  data: string;
  contentType: string;
}

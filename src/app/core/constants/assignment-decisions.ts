/**
 * Decisions on an assignment, which is access that an auditor or reviewer must review. The types
 * start at 1: 0, null and undefined mean "undecided".
 */
export const AssignmentDecisionType = {
  AUDITOR_APPROVE: 1,
  AUDITOR_REVOKE: 2,
  AUDITOR_ALLOW: 3,
  REVIEWER_ACCEPT: 4,
  REVIEWER_REJECT: 5,
  AUDITOR_REASSIGN: 6,
  REVIEWER_REASSIGN: 7,
  OWNER_REJECT: 8,
} as const;
export type AssignmentDecisionType =
  (typeof AssignmentDecisionType)[keyof typeof AssignmentDecisionType];

export const DecisionMakerType = { REVIEWER: 0, AUDITOR: 1, CAMPAIGN_OWNER: 2 } as const;
export type DecisionMakerType = (typeof DecisionMakerType)[keyof typeof DecisionMakerType];

/** Campaign settings for one type of decision. If a type has no settings, it isn't offered. */
export interface DecisionConfig {
  decisionType: AssignmentDecisionType;
  isAvailable: boolean;
  areCommentsRequired: boolean;
  /** Whether users can also make this decision for several assignments at once. */
  isMultiSelect: boolean;
  isEvidenceRequired: boolean;
}

interface DecisionNames {
  shortName: string;
  longName: string;
}

const undecided: DecisionNames = { shortName: 'Undecided', longName: 'Undecided Decision' };

export const AssignmentDecisionTypeNames: Readonly<Record<AssignmentDecisionType, DecisionNames>> =
  {
    1: { shortName: 'Approve', longName: 'Auditor Approve' },
    2: { shortName: 'Revoke', longName: 'Auditor Revoke' },
    3: { shortName: 'Allow', longName: 'Auditor Allow Exception' },
    4: { shortName: 'Accept', longName: 'Reviewer Accept' },
    5: { shortName: 'Reject', longName: 'Reviewer Reject' },
    6: { shortName: 'Reassign', longName: 'Reassign By Auditor' },
    7: { shortName: 'Reassign', longName: 'Reassign By Reviewer' },
    8: { shortName: 'Owner Reject', longName: 'Owner Reject' },
  };

export function decisionNames(type: number | null | undefined): DecisionNames | undefined {
  return type ? AssignmentDecisionTypeNames[type as AssignmentDecisionType] : undecided;
}

/**
 * Labels for lists and histories. Equivalent decisions of auditors and reviewers have the same
 * label.
 */
const labels: Partial<Record<number, string>> = {
  1: 'Approve',
  2: 'Revoke',
  3: 'Allow',
  4: 'Approve',
  5: 'Revoke',
  6: 'Reassign',
  7: 'Reassign',
  8: 'Owner Reject',
};

/**
 * Returns the label of a decision type, or an empty string if this application doesn't know the
 * type.
 */
export function decisionLabel(type: number | null | undefined) {
  return type ? (labels[type] ?? '') : undecided.shortName;
}

const colors: Partial<Record<string, string>> = {
  Allow: 'warning',
  Approve: 'success',
  Delete: 'danger',
  Dispute: 'warning',
  Reassign: 'medium',
  Revoke: 'danger',
};

/** Returns the icon and the Ionic color for a decision label. */
export function decisionIcon(word: string | null | undefined) {
  const known = word === 'Owner Reject' ? 'Revoke' : (word ?? '');
  const color = Object.hasOwn(colors, known) ? colors[known] : undefined;
  const picture = color ? known : undecided.shortName;
  return { src: `assets/images/svg/approver-request/actions/${picture}.svg`, color };
}

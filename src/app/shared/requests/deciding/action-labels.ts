import type { ApproverSettings } from '../../../core/api/approver/approver-settings';
import type { DecisionKey } from '../../../core/api/approver/request-decisions';

/** Labels of the decisions, by the keys that the server uses. */
export const actionLabels = {
  approve: 'Approve',
  revoke: 'Revoke',
  deny: 'Deny',
  reject: 'Reject',
  allow: 'Allow Exception',
  accept: 'Accept',
  reassign: 'Reassign',
  skip: 'Skip Approver',
  cancel: 'Cancel Approver',
  remind: 'Remind',
  recover: 'Recover',
  reassigntoowner: 'Return to Owner',
  done: 'Mark as Done',
} as const satisfies Record<DecisionKey, string>;
export type ActionLabel = (typeof actionLabels)[DecisionKey];

/** Texts for decisions that users have made, by label. Some labels exist only in access reviews. */
const pastTenses: Record<ActionLabel, string> & Partial<Record<string, string>> = {
  Approve: 'Approved',
  Revoke: 'Revoked',
  Deny: 'Denied',
  Reject: 'Rejected',
  Allow: 'Exception allowed',
  'Allow Exception': 'Exception allowed',
  Accept: 'Accepted',
  Reassign: 'Reassigned',
  'Skip Approver': 'Approver skipped',
  'Cancel Approver': 'Canceled',
  Remind: 'Approver reminded',
  Recover: 'Request recovered',
  'Return to Owner': 'Returned to owner',
  'Mark as Done': 'Done',
  'Owner Reject': 'Rejected by owner',
  Delete: 'Deleted',
  Dispute: 'Disputed',
};

/** Returns "Approved" for "Approve", for example. Labels that aren't known stay unchanged. */
export function pastTense(label: string) {
  return pastTenses[label] ?? label;
}

/** Decisions that only workflow administrators can make, in addition to approving and denying. */
export const adminDecisions: readonly { text: string; key: DecisionKey }[] = [
  { text: 'Skip Approver', key: 'skip' },
  { text: 'Cancel Request', key: 'cancel' },
  { text: 'Remind', key: 'remind' },
  { text: 'Recover', key: 'recover' },
];

/** Returns whether the request is removed from the lists after this decision. */
export function isFinal(key: DecisionKey) {
  return key !== 'skip' && key !== 'remind' && key !== 'recover';
}

const rules: Partial<Record<string, keyof ApproverSettings>> = {
  Approve: 'IsApproveJustificationRequired',
  Deny: 'IsDenyJustificationRequired',
  'Cancel Approver': 'IsWorkflowAdminCancelCommentRequired',
  'Skip Approver': 'IsWorkflowAdminSkipCommentRequired',
};

/** Returns whether the server's settings can require a comment for this decision. */
export function hasCommentRule(label: string) {
  return label in rules;
}

/** Returns whether this decision requires a comment. Without settings, comments are optional. */
export function isCommentRequired(label: string, settings: ApproverSettings | undefined) {
  const rule = rules[label];
  return !!rule && !!settings?.[rule];
}

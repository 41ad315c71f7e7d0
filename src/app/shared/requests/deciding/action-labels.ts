import type { ApproverSettings } from '../../../core/api/approver/approver-settings';
import type { DecisionKey } from '../../../core/api/approver/request-decisions';

/** What the server calls a decision, and what people read. */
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

/** What a workflow administrator may do besides approving and denying. */
export const adminDecisions: readonly { text: string; key: DecisionKey }[] = [
  { text: 'Skip Approver', key: 'skip' },
  { text: 'Cancel Request', key: 'cancel' },
  { text: 'Remind', key: 'remind' },
  { text: 'Recover', key: 'recover' },
];

/** Whether the request leaves the lists with this decision. */
export function isFinal(key: DecisionKey) {
  return key !== 'skip' && key !== 'remind' && key !== 'recover';
}

const rules: Partial<Record<string, keyof ApproverSettings>> = {
  Approve: 'IsApproveJustificationRequired',
  Deny: 'IsDenyJustificationRequired',
  'Cancel Approver': 'IsWorkflowAdminCancelCommentRequired',
  'Skip Approver': 'IsWorkflowAdminSkipCommentRequired',
};

/** Whether it is for the settings to say if this decision needs a comment. */
export function hasCommentRule(label: string) {
  return label in rules;
}

/** Without settings nothing is required. */
export function isCommentRequired(label: string, settings: ApproverSettings | undefined) {
  const rule = rules[label];
  return !!rule && !!settings?.[rule];
}

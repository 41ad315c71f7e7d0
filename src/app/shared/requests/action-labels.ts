/*
 * Gives decisions their texts and tells whether a decision needs a comment. `satisfies` makes the
 * compiler demand a text for each key while keeping the literal texts, and `ActionLabel` is
 * derived from those, so the rules below are looked up by text and not by key.
 */
import type { ApproverSettings } from '../../core/api/approver/approver-settings';
import type { DecisionKey } from '../../core/api/approver/request-decisions';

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

/**
 * Changing a text above means changing it here too, or the compiler complains. A label without an
 * entry never needs a comment.
 */
const rules: Partial<Record<ActionLabel, keyof ApproverSettings>> = {
  Approve: 'IsApproveJustificationRequired',
  Deny: 'IsDenyJustificationRequired',
  'Cancel Approver': 'IsWorkflowAdminCancelCommentRequired',
  'Skip Approver': 'IsWorkflowAdminSkipCommentRequired',
};

/** Without settings nothing is required. */
export function isCommentRequired(label: ActionLabel, settings: ApproverSettings | undefined) {
  // With "Remind" there is no rule, so the result is false whatever the settings say.
  const rule = rules[label];
  return !!rule && !!settings?.[rule];
}

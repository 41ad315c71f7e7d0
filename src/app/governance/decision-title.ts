import { AssignmentDecisionType, decisionNames } from '../core/constants/assignment-decisions';

/** Returns the heading of the dialog that asks for the comment and other details of a decision. */
export function decisionTitle(type: AssignmentDecisionType, isReturnToOwner: boolean) {
  if (!isReturnToOwner) return decisionNames(type)?.longName ?? '';
  return type === AssignmentDecisionType.AUDITOR_REASSIGN
    ? 'Auditor Return to Owner'
    : 'Reviewer Return to Owner';
}

import { AssignmentDecisionType, decisionNames } from '../core/constants/assignment-decisions';

/** What the dialog of a decision is called. */
export function decisionTitle(type: AssignmentDecisionType, isReturnToOwner: boolean) {
  if (!isReturnToOwner) return decisionNames(type)?.longName ?? '';
  return type === AssignmentDecisionType.AUDITOR_REASSIGN
    ? 'Auditor Return to Owner'
    : 'Reviewer Return to Owner';
}

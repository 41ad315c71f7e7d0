import type { Assignment } from '../../../core/api/governance/assignment';
import { isObject } from '../../../core/http/outcome';
import { personKey, type DecodedUserData } from '../../../core/session/access-token';
import { AssignmentDecisionType } from '../../../core/constants/assignment-decisions';

const auditorTypes = {
  approve: AssignmentDecisionType.AUDITOR_APPROVE,
  reject: AssignmentDecisionType.AUDITOR_REVOKE,
  reassign: AssignmentDecisionType.AUDITOR_REASSIGN,
  allow: AssignmentDecisionType.AUDITOR_ALLOW,
};
const reviewerTypes = {
  approve: AssignmentDecisionType.REVIEWER_ACCEPT,
  reject: AssignmentDecisionType.REVIEWER_REJECT,
  reassign: AssignmentDecisionType.REVIEWER_REASSIGN,
};

/**
 * Returns the decision types for approving, rejecting and reassigning. Auditors and reviewers have
 * different types for the same decisions. Only auditors can also allow exceptions.
 */
export function decisionTypesOf({ isAuditorDecision }: Pick<Assignment, 'isAuditorDecision'>) {
  return isAuditorDecision ? auditorTypes : reviewerTypes;
}

export function decisionConfigOf({ campaign }: Assignment, type: AssignmentDecisionType) {
  const configs = campaign.campaignTemplate.decisionsConfig;
  return configs?.filter(isObject).find(({ decisionType }) => decisionType === type);
}

export function isDecisionAvailable(assignment: Assignment, type: AssignmentDecisionType) {
  return !!decisionConfigOf(assignment, type)?.isAvailable;
}

/** Returns whether the user may decide on the assignment, and the campaign offers a decision. */
export function canDecide(assignment: Assignment) {
  const types = Object.values(decisionTypesOf(assignment));
  return (
    assignment.userCanMakeDecision && types.some((type) => isDecisionAvailable(assignment, type))
  );
}

export function isOwnAccess({ user }: Assignment, signedIn: DecodedUserData | undefined) {
  return isSignedIn(user, signedIn);
}

export function isCampaignOwner({ campaign }: Assignment, signedIn: DecodedUserData | undefined) {
  return isSignedIn(campaign.owner, signedIn);
}

export interface MoreDecision {
  text: string;
  type: AssignmentDecisionType;
  isReturnToOwner?: boolean;
}

/**
 * Returns the decisions for the "More" menu, which are all except approving and rejecting. Auditors
 * can't allow an exception for their own access.
 */
export function moreDecisionsOf(
  assignment: Assignment,
  signedIn: DecodedUserData | undefined,
): MoreDecision[] {
  const { reassign } = decisionTypesOf(assignment);
  const { AUDITOR_ALLOW } = AssignmentDecisionType;
  const decisions: MoreDecision[] = [{ text: 'Reassign', type: reassign }];
  if (assignment.isAuditorDecision && !isOwnAccess(assignment, signedIn))
    decisions.push({ text: 'Allow Exception', type: AUDITOR_ALLOW });
  if (!isCampaignOwner(assignment, signedIn))
    decisions.push({ text: 'Return to Campaign Owner', type: reassign, isReturnToOwner: true });
  return decisions.filter(({ type }) => isDecisionAvailable(assignment, type));
}

function isSignedIn(
  person: { domain?: string | null; userId?: string | null } | null | undefined,
  signedIn: DecodedUserData | undefined,
) {
  const key = personKey(signedIn?.UserPrimaryDomain, signedIn?.UserId);
  return personKey(person?.domain ?? '', person?.userId ?? '') === key;
}

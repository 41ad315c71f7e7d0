import type { Campaign } from '../../src/app/campaigns/campaign.ts';
import type {
  Assignment,
  AssignmentDecision,
  Attestation,
} from '../../src/app/core/api/governance/assignment.ts';
import {
  AssignmentDecisionType as Type,
  DecisionMakerType,
} from '../../src/app/core/constants/assignment-decisions.ts';
import { state } from '../state.ts';
import { campaigns } from './campaigns.ts';
import { findPerson, knownPerson } from './people.ts';

interface NewAssignment {
  record: Omit<Assignment, 'campaign'>;
  campaignId: number;
  /** ID of the user who decides on the assignment, or can at least read it. */
  decider: string;
  history?: Attestation[];
  /** Error message that every decision on the assignment returns. */
  refusal?: string;
}

interface FiledAssignment extends NewAssignment {
  history: Attestation[];
  /** Whether the assignment was decided, and so no longer appears in the user's list. */
  isDecided: boolean;
}

const assignments = state(() => new Map<number, FiledAssignment>());

/** Users who also see assignments of other users, with the IDs of all these users. */
const listsOf: Partial<Record<string, string[]>> = { 'paul.quinn': ['paul.quinn', 'olga.park'] };

export function addAssignment(assignment: NewAssignment) {
  const { id } = assignment.record;
  if (assignments().has(id)) throw new Error(`Two assignments have the id ${id}.`);
  assignments().set(id, { history: [], ...assignment, isDecided: false });
}

/** Returns the undecided assignments that the user can decide on or read. */
export function assignmentsOf(userId: string) {
  return all().filter((filed) => !filed.isDecided && isDecider(filed, userId));
}

export function assignmentsIn(campaignId: number) {
  return all().filter((filed) => filed.campaignId === campaignId);
}

export function findAssignment(id: string | number) {
  return assignments().get(Number(id));
}

/** Returns the record of an assignment as the server sends it to this user. */
export function recordFor(filed: FiledAssignment, userId: string): Assignment {
  const { record, isDecided } = filed;
  return {
    ...record,
    campaign: campaignOf(filed),
    userCanMakeDecision: record.userCanMakeDecision && !isDecided && isDecider(filed, userId),
  };
}

type Decision = Omit<AssignmentDecision, 'idAssignment' | 'reassignToName'>;

/** Carries out a decision. If it's refused, returns the reason instead. */
export function decideAssignment(id: number, by: string, decision: Decision) {
  const filed = findAssignment(id);
  const refusal = filed ? refusalOf(filed, by, decision) : 'There is no such assignment.';
  if (!filed || refusal) return refusal;

  const { decisionType, justification, reassignToUserId } = decision;
  const target = findPerson(reassignToUserId);
  Object.assign(filed.record, {
    lastDecisionType: decisionType,
    lastDecisionJustification: justification,
  });
  remember(filed, by, decision);
  if (target) Object.assign(filed, { decider: target.userId });
  else filed.isDecided = true;
  return undefined;
}

function refusalOf(filed: FiledAssignment, by: string, decision: Decision) {
  if (filed.refusal) return filed.refusal;
  const { decisionType, reassignToUserId } = decision;
  if (decisionType === Type.OWNER_REJECT) {
    const isOwner = campaignOf(filed).owner.userId === by;
    const isAccepted = filed.record.lastDecisionType === Type.REVIEWER_ACCEPT;
    return isOwner && isAccepted ? undefined : 'Only its owner rejects what a reviewer accepted.';
  }
  if (!recordFor(filed, by).userCanMakeDecision) return "This assignment doesn't wait for you.";
  const isReassigned =
    decisionType === Type.AUDITOR_REASSIGN || decisionType === Type.REVIEWER_REASSIGN;
  if (isReassigned && !findPerson(reassignToUserId)) return 'Nobody has this user id.';
  return undefined;
}

/** Adds a decision to the history, which has one entry for each campaign, newest first. */
function remember(filed: FiledAssignment, by: string, decision: Decision) {
  const campaignName = campaignOf(filed).campaignTemplate.name;
  let entry = filed.history.find((each) => each.campaignName === campaignName);
  if (!entry) {
    entry = { campaignName, auditDecision: null, reviewerDecision: null };
    filed.history.unshift(entry);
  }
  const { decisionType, decisionMakerType, isSensitive, justification } = decision;
  const target = findPerson(decision.reassignToUserId);
  const isAudit = decisionMakerType === DecisionMakerType.AUDITOR;
  entry[isAudit ? 'auditDecision' : 'reviewerDecision'] = {
    decisionMakerDomain: knownPerson(by).domain,
    decisionMakerUserId: by,
    decisionType,
    reassignToUser: target ? { name: target.displayName } : null,
    isSensitive,
    justification,
    decisionDate: new Date().toISOString(),
  };
}

function all() {
  return [...assignments().values()];
}

function isDecider({ decider }: FiledAssignment, userId: string) {
  return (listsOf[userId] ?? [userId]).includes(decider);
}

function campaignOf({ campaignId }: FiledAssignment): Campaign {
  return campaigns().get(campaignId)!;
}

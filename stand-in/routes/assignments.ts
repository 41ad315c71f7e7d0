/*
 * Lets auditors and reviewers list assignments, read their history, decide them and flag them.
 * Handlers look up filed assignments and convert them with `recordFor`, which also gets the ID of
 * the user who asks. Decisions go through `decideAssignment`, which returns a message if it
 * refuses and nothing if it succeeds. The history and the replies to several decisions are sent
 * bare, while the other results are wrapped in `result`.
 */
import type { AccessGovernanceService } from '../../src/app/core/api/governance/access-governance.service.ts';
import type {
  AssignmentDecision,
  AssignmentsDecision,
} from '../../src/app/core/api/governance/assignment.ts';
import {
  assignmentsIn,
  assignmentsOf,
  decideAssignment,
  findAssignment,
  recordFor,
} from '../data/assignments.ts';
import { route, type ReplyOf } from '../router.ts';
import { nextId } from '../state.ts';

const AG = '/agsrv';

/** Routes of the access governance server for auditors and reviewers. */
export default [
  route('GET', `${AG}/Assignment`, ({ userId }) => ({
    result: assignmentsOf(userId).map((filed) => recordFor(filed, userId)) satisfies ReplyOf<
      AccessGovernanceService['getAssignments']
    >,
  })),

  route('GET', `${AG}/Assignment/:id`, ({ userId, params }) => {
    const filed = findAssignment(params.id);
    if (!filed) return failure(404, 'There is no such assignment.');
    const result: ReplyOf<AccessGovernanceService['getAssignment']> = recordFor(filed, userId);
    return { result };
  }),

  route('GET', `${AG}/Assignment/campaign/:id`, ({ userId, params }) => ({
    result: assignmentsIn(Number(params.id)).map((filed) =>
      recordFor(filed, userId),
    ) satisfies ReplyOf<AccessGovernanceService['getCampaignAssignments']>,
  })),

  route('GET', `${AG}/Assignment/attestation-history/:id`, ({ params }) => {
    const filed = findAssignment(params.id);
    if (!filed) return failure(404, 'There is no such assignment.');
    return filed.history satisfies ReplyOf<AccessGovernanceService['getAttestationHistory']>;
  }),

  route('POST', `${AG}/Decision`, ({ userId, body }) => {
    const decision = body as AssignmentDecision;
    const refusal = decideAssignment(decision.idAssignment, userId, decision);
    // A refused decision isn't an HTTP error. It is reported by a null result with a message.
    return refusal ? { result: null, message: refusal } : { result: nextId() };
  }),

  route('POST', `${AG}/Decision/multi-decision`, ({ userId, body }) => {
    // The names in this body are capitalized, unlike those that `decideAssignment` takes, so the
    // fields are mapped one by one below. A new field must be added to the mapping too, or it is
    // dropped.
    const { IdAssignments, ...decision } = body as AssignmentsDecision;
    // The replies have the order of the IDs. Assignments are decided one after another, so a
    // refusal doesn't undo or prevent the other decisions. A null message means success.
    return IdAssignments.map((id) => ({
      errorMessage:
        decideAssignment(id, userId, {
          decisionType: decision.DecisionType,
          decisionMakerType: decision.DecisionMakerType,
          isSensitive: decision.IsSensitive,
          justification: decision.Justification,
          evidencesIds: decision.EvidencesIds,
          reassignToDomain: decision.ReassignToDomain,
          reassignToUserId: decision.ReassignToUserId,
        }) ?? null,
    })) satisfies ReplyOf<AccessGovernanceService['postMultiDecision']>;
  }),

  route('POST', `${AG}/AssignmentFlagHistory`, ({ body }) => {
    const { idAssignment, read, flagged } = body as Parameters<
      AccessGovernanceService['changeAssignmentFlags']
    >[0];
    const filed = findAssignment(idAssignment);
    if (!filed) return failure(404, 'There is no such assignment.');
    // Replaces both flags at once, so the body must repeat the one that doesn't change. Otherwise
    // it becomes undefined.
    filed.record.flags = { read, flagged };
    return { result: nextId() };
  }),

  route(
    'POST',
    `${AG}/Evidence`,
    () => ({ result: nextId() }) satisfies ReplyOf<AccessGovernanceService['createEvidence']>,
  ),
];

function failure(status: number, message: string) {
  return Response.json({ message }, { status });
}

import { inject } from '@angular/core';
import { firstValueFrom, map } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { DecisionKey } from '../../core/api/approver/request-decisions';
import type { ReviewedAccess } from '../../core/api/approver/request-details';
import type { FulfilmentRequest } from '../../core/api/approver/request-record';
import { requireReply } from '../../core/http/outcome';
import { AuthService } from '../../core/session/auth.service';
import { actionLabels } from '../../shared/requests/deciding/action-labels';
import { isAssignment } from './old-assignment';

/** The two decisions that have a button of their own. */
export function mainDecisions(isAuditor: boolean) {
  return isAuditor
    ? ({ approve: 'approve', deny: 'revoke' } as const)
    : ({ approve: 'accept', deny: 'reject' } as const);
}

/** The same for any row of the list, which may be no assignment. */
export function mainDecisionsOf(row: FulfilmentRequest) {
  return isAssignment(row)
    ? mainDecisions(row.agData.isAuditorAssignment)
    : ({ approve: 'approve', deny: 'deny' } as const);
}

/** What the dialog calls a decision on a single one. */
export function decisionLabel(row: FulfilmentRequest, key: DecisionKey) {
  if (key !== 'allow' || !isAssignment(row)) return actionLabels[key];
  return row.agData.isAuditorAssignment ? 'Allow exception' : 'Allow';
}

/**
 * Gives what else can be decided on an assignment. Whoever owns the campaign can't return it to themselves.
 * Call it while being constructed.
 */
export function createMoreDecisions() {
  const auth = inject(AuthService);
  return (isAuditor: boolean, access: ReviewedAccess | undefined) => {
    const user = auth.getDecodedUserData();
    const isOwner =
      access?.OwnerUser === user?.UserId && access?.OwnerDomain === user?.UserPrimaryDomain;
    const decisions: { text: string; key: DecisionKey }[] = [{ text: 'Reassign', key: 'reassign' }];
    if (isAuditor) decisions.push({ text: 'Allow Exception', key: 'allow' });
    if (!isOwner) decisions.push({ text: 'Return to Campaign Owner', key: 'reassigntoowner' });
    return decisions;
  };
}

/** Gives what tells which access an assignment is about, and who owns its campaign. Call it like the above. */
export function reviewedAccessLoader() {
  const approverService = inject(ApproverService);
  return (assignmentTaskId: number) =>
    firstValueFrom(
      approverService
        .getCertificationCampaignRolePrivData(assignmentTaskId)
        .pipe(map((reply) => requireReply(reply).privilege ?? reply.role)),
    );
}

import { HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, firstValueFrom, map, of } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { DecisionKey } from '../../core/api/approver/request-decisions';
import type { ReviewedAccess } from '../../core/api/approver/request-details';
import type { FulfilmentRequest } from '../../core/api/approver/request-record';
import { Refusal } from '../../core/http/outcome';
import { AuthService } from '../../core/session/auth.service';
import { actionLabels } from '../../shared/requests/deciding/action-labels';
import { isAssignment } from './legacy-assignment';

/** Returns the two decisions that have their own buttons. All others are in the "More" menu. */
export function mainDecisions(isAuditor: boolean) {
  return isAuditor
    ? ({ approve: 'approve', deny: 'revoke' } as const)
    : ({ approve: 'accept', deny: 'reject' } as const);
}

/**
 * Returns the two decisions that have their own buttons. The row can also be a request that isn't
 * an assignment.
 */
export function mainDecisionsOf(row: FulfilmentRequest) {
  return isAssignment(row)
    ? mainDecisions(row.agData.isAuditorAssignment)
    : ({ approve: 'approve', deny: 'deny' } as const);
}

/** Returns the label of a decision for the dialog that confirms it. */
export function campaignDecisionLabel(row: FulfilmentRequest, key: DecisionKey) {
  if (key !== 'allow' || !isAssignment(row)) return actionLabels[key];
  return row.agData.isAuditorAssignment ? 'Allow exception' : 'Allow';
}

/**
 * Creates a function that returns the decisions for the "More" menu. "Return to Campaign Owner" is
 * omitted if the user is the owner. Must be called in an injection context.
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

/**
 * Creates a function that loads the privilege or role under review. The result includes the
 * campaign owner. If the server refuses to return it, the result is undefined, because some users
 * aren't allowed to see the owner, but can still decide. Must be called in an injection context.
 */
export function reviewedAccessLoader() {
  const approverService = inject(ApproverService);
  return (assignmentTaskId: number) =>
    firstValueFrom(
      approverService.getCertificationCampaignRolePrivData(assignmentTaskId).pipe(
        map(({ privilege, role }) => privilege ?? role),
        catchError((error: unknown) => {
          const isForbidden = error instanceof HttpErrorResponse && error.status === 403;
          if (isForbidden || error instanceof Refusal) return of(undefined);
          throw error;
        }),
      ),
    );
}

/*
 * Runs a decision from the dialog to the final message. The dialog's answer is completed with the
 * request, the decision and the signed-in approver, and then posted. The reply is both shown to
 * the person and returned, so that the caller can update its own view. Cancelling and failing both
 * end in undefined, which callers can't tell apart.
 */
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { DecisionBody, DecisionKey } from '../../core/api/approver/request-decisions';
import type { ApproverRequest } from '../../core/api/approver/request-record';
import { preload } from '../../core/events/preload';
import { DialogService } from '../../core/feedback/dialog.service';
import { tellFailure } from '../../core/feedback/tell-failure';
import { UtilityService } from '../../core/feedback/utility.service';
import { outcomeOf, serverText, type ActionReply } from '../../core/http/outcome';
import { AuthService } from '../../core/session/auth.service';
import { AppMessages } from '../../core/vocabulary/app-messages';
import { RequestType } from '../../core/vocabulary/request-types';
import { actionLabels } from './action-labels';

/**
 * One loader serves both the preload and the opening of the dialog. The dynamic import keeps the
 * modal out of the code that is loaded first, and a repeated import reuses the module.
 */
const loadDialog = () => import('./approver-action.modal').then((m) => m.ApproverActionModal);

/** Takes the decision on one request: asks what goes with it, sends it and says how it went. */
@Service()
export class DecisionService {
  private readonly approverService = inject(ApproverService);
  private readonly auth = inject(AuthService);
  private readonly dialogs = inject(DialogService);
  private readonly utility = inject(UtilityService);

  constructor() {
    preload(loadDialog);
  }

  /** Gives the server's reply, also a refusal. Undefined when nothing was sent, or it failed. */
  async decide(request: ApproverRequest, key: DecisionKey, adminMode: boolean) {
    const answer = await this.ask(request, key);
    if (!answer) return undefined;
    const user = this.auth.getDecodedUserData();
    // The answer is spread first, so the request id, decision, mode and approver set here win over
    // fields of the same name from the dialog.
    const body: DecisionBody = {
      ...answer,
      requestId: request.id,
      decision: key,
      adminMode,
      approverDomain: user?.UserPrimaryDomain,
      approverName: user?.UserId,
    };
    // Only sending and telling are inside the try block. An error from the dialog itself rejects
    // the promise of decide instead of being shown as a failed request.
    try {
      const reply = await firstValueFrom(
        this.approverService.performActionRequestsV2(request.id, body),
      );
      this.tell(reply);
      return reply;
    } catch (error) {
      tellFailure(this.utility, error, serverText(error));
      return undefined;
    }
  }

  private ask(request: ApproverRequest, key: DecisionKey) {
    const action = actionLabels[key];
    // A group name is passed only for requests that add a group. For other types it is undefined,
    // even if the request has a target group.
    const groupName =
      request.type === RequestType.ADD_GROUP ? request.targetGroup?.groupName : undefined;
    return this.dialogs.ask<DecisionBody>(
      `${action} Action`,
      loadDialog,
      { action, request, groupName },
      { cssClass: 'fit keeps-input' },
    );
  }

  private tell(reply: ActionReply) {
    const outcome = outcomeOf(reply);
    // The alert is deliberately not awaited, so decide returns the reply while the message is
    // still open. Any outcome other than a refusal gets the success message.
    void (outcome.kind === 'refused'
      ? this.utility.displayGenericAlert({ type: 'warning', message: outcome.text })
      : this.utility.displaySuccessAlert(AppMessages.SUCCESS_REQUEST_DECISION));
  }
}

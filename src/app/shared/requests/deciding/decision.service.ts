import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { DecisionBody, DecisionKey } from '../../../core/api/approver/request-decisions';
import type { ApproverRequest } from '../../../core/api/approver/request-record';
import { logoutSignal } from '../../../core/events/logout-signal';
import { preload } from '../../../core/events/preload';
import { createActionContext, type ActionContext } from '../../../core/events/action-context';
import { showError } from '../../../core/feedback/show-error';
import { UtilityService, type Question } from '../../../core/feedback/utility.service';
import { parseOutcome, serverText } from '../../../core/http/outcome';
import { AuthService } from '../../../core/session/auth.service';
import { RequestType } from '../../../core/constants/request-types';
import { actionLabels, isFinal } from './action-labels';
import { acceptedAlert, createDecisionRefusedDialog } from './decision-end';
import { DecisionForms } from './decision-forms';
import {
  nameOfSubject,
  requestSubject,
  subjectOfMany,
  type DecisionSubject,
} from './decision-subject';

const loadDialog = () => import('./approver-action.modal').then((m) => m.ApproverActionModal);

export type DecisionDates = Pick<DecisionBody, 'effectiveDate' | 'secondaryDate'>;

interface DecisionOptions {
  /**
   * Returns the dates to send with the decision. Returns an error message if the decision can't be
   * sent. Called after the user has confirmed the dialog.
   */
  dates?: () => Promise<DecisionDates | string> | DecisionDates | string;
  /** Returns a text about the dates. The dialog for an approval shows this text. */
  extraDetails?: DecisionSubject['extraDetails'];
  /** Shows `alert`, which names the decision and the request. */
  onSuccess?: (alert: Question<'OK'>, context: ActionContext) => unknown;
  onFailure?: (error: unknown, context: ActionContext) => unknown;
}

/**
 * Opens the dialog for a decision on a request in the inbox, sends the decision and shows the
 * outcome.
 */
@Service()
export class DecisionService {
  private readonly approverService = inject(ApproverService);
  private readonly auth = inject(AuthService);
  private readonly forms = inject(DecisionForms);
  private readonly refused = createDecisionRefusedDialog();
  private readonly utility = inject(UtilityService);
  private readonly router = inject(Router);
  private readonly untilLogout = logoutSignal();

  constructor() {
    preload(loadDialog);
  }

  /** Returns true if the server accepted the decision. */
  async decide(
    request: ApproverRequest,
    key: DecisionKey,
    adminMode: boolean,
    {
      dates: datesOf,
      extraDetails,
      onSuccess = this.showSuccess,
      onFailure = this.showFailure,
    }: DecisionOptions,
  ) {
    const subject = requestSubject(request);
    const context = createActionContext(this.router, nameOfSubject(subject));
    const session = this.untilLogout();
    const asked = key === 'approve' ? { ...subject, extraDetails } : subject;
    const answer = await this.ask(key, asked, request);
    if (!answer) return undefined;
    const dates = await datesOf?.();
    if (session.aborted) return undefined;
    if (typeof dates === 'string') {
      return void this.utility.displayGenericAlert({ type: 'warning', message: dates, context });
    }
    const user = this.auth.getDecodedUserData();
    const body: DecisionBody = {
      ...answer,
      ...dates,
      requestId: request.id,
      decision: key,
      adminMode,
      approverDomain: user?.UserPrimaryDomain,
      approverName: user?.UserId,
    };
    try {
      const outcome = parseOutcome(
        await firstValueFrom(this.approverService.performActionRequestsV2(request.id, body)),
      );
      if (outcome.kind === 'refused') return void this.refused(outcome.text, context);
      this.forms.forget(subject);
      if (isFinal(key)) this.approverService.removeFromLists([request], outcome.kind === 'filed');
      void onSuccess(acceptedAlert(actionLabels[key], subject), context);
      return true;
    } catch (error) {
      onFailure(error, context);
      return undefined;
    }
  }

  /**
   * Opens the dialog for one decision on several requests, but doesn't send the decision. Returns
   * undefined if the user cancels.
   */
  askForMany(key: DecisionKey, requests: readonly ApproverRequest[]) {
    return this.ask(key, subjectOfMany(requests.map(requestSubject)));
  }

  private ask(key: DecisionKey, subject: DecisionSubject, request?: ApproverRequest) {
    const action = actionLabels[key];
    const groupName =
      request?.type === RequestType.ADD_GROUP ? request.targetGroup?.groupName : undefined;
    const inputs = { action, request, groupName, isMultiple: !request };
    return this.forms.ask<DecisionBody>(`${action} Action`, subject, loadDialog, inputs);
  }

  private readonly showSuccess = (alert: Question<'OK'>) => this.utility.displayGenericAlert(alert);

  private readonly showFailure = (error: unknown, context: ActionContext) =>
    showError(this.utility, error, serverText(error), context);
}

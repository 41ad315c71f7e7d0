import { ElementRef, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApproverService } from '../core/api/approver/approver.service';
import type { DecisionBody, DecisionKey } from '../core/api/approver/request-decisions';
import type { FulfilmentRequest } from '../core/api/approver/request-record';
import type { ActionContext } from '../core/events/action-context';
import { showNumberedWarning } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { parseOutcome } from '../core/http/outcome';
import { pageAction } from '../core/http/page-action';
import { RequestKind } from '../core/constants/request-types';
import { isFinal, actionLabels as allLabels } from '../shared/requests/deciding/action-labels';
import { ConfirmActionService } from '../shared/requests/deciding/confirm-action.service';
import { itemSubject, nameOfSubject } from '../shared/requests/deciding/decision-subject';
import {
  acceptedAlert,
  createDecisionRefusedDialog,
  createDecisionAcceptedDialog,
} from '../shared/requests/deciding/decision-end';
import {
  grantorFields,
  validateGrantorRequest,
  type GrantorItemData,
  type ValidationError,
} from './grantor-decision';
import type { GrantorItem } from './item-data';

const actionLabels = { ...allLabels, done: 'Done' };

interface ItemDecisionOptions {
  request: () => FulfilmentRequest | undefined;
  item: () => GrantorItem;
  /**
   * Whether the request was opened in the "Admin" mode of the list, in which workflow
   * administrators work on the requests of other users.
   */
  isAdminMode: () => boolean;
  canReject: () => boolean;
  backPage: () => unknown;
}

/**
 * Handles decisions on the page of a work item. It opens the decision dialog, validates the entered
 * data, sends the decision and shows the result.
 *
 * Must be called in the page's injection context.
 */
export function itemDecision({
  request: displayedRequest,
  item: currentItem,
  ...page
}: ItemDecisionOptions) {
  const approverService = inject(ApproverService);
  const confirming = inject(ConfirmActionService);
  const showRefusal = createDecisionRefusedDialog();
  const fields = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const confirmDecision = createDecisionAcceptedDialog(page.backPage);
  const utility = inject(UtilityService);
  const deciding = pageAction(() => nameOfSubject(itemSubject(displayedRequest()!)));

  const warn = (message: string) => deciding.showOutcome(message, { type: 'warning' });

  async function decide(
    key: DecisionKey,
    item: GrantorItem,
    context: ActionContext,
  ): Promise<unknown> {
    // Read these values now, because the user may leave the page before the data has loaded.
    const isGrantorItem = displayedRequest()!.vondRequestType === RequestKind.Grantor;
    const [adminMode, mayReject] = [page.isAdminMode(), page.canReject()];
    const request = await confirming.ask(actionLabels[key], displayedRequest()!, {
      grantorRecipientOptions: item.options,
      notes: item.notes,
      extraDetails: item.enteredText,
    });
    if (!request) return item.showPendingFailure();
    const comment = request.comments ?? '';
    const body: DecisionBody = { requestId: request.requestId, decision: key, comment, adminMode };
    if (isGrantorItem) {
      const hadNotesField = request.notes !== undefined;
      if (request.notes !== undefined) item.notes.set(request.notes);
      const loadedData = await item.waitForData();
      if (!loadedData) return undefined;
      const itemData: GrantorItemData = { ...loadedData, hadNotesField };
      const error = validateGrantorRequest(itemData, key, mayReject);
      if (error) return showValidationError(error, key, item, context);
      const privilege = { PrivilegeId: request.routableItemID };
      Object.assign(body, privilege, grantorFields(itemData, comment));
    }
    const call = approverService.performActionRequestsWithDate(
      isGrantorItem,
      !isGrantorItem,
      false,
      request,
      body,
    );
    const outcome = parseOutcome(await firstValueFrom(call));
    if (outcome.kind === 'refused') return showRefusal(outcome.text, context);
    if (isFinal(key)) approverService.removeFromLists([request], outcome.kind === 'filed');
    await confirmDecision(acceptedAlert(actionLabels[key], itemSubject(request)), context);
    if (isFinal(key)) item.clearDraft();
    return undefined;
  }

  /** Shows the error, and then moves the focus to the field that caused it. */
  async function showValidationError(
    { message, field }: ValidationError,
    key: DecisionKey,
    item: GrantorItem,
    context: ActionContext,
  ) {
    if (!deciding.isStillOnPage()) return warn(`Your decision wasn't sent. ${message}`);
    await warn(message);
    // Open the decision dialog again. It now contains the notes field, because the item's options
    // have loaded.
    if (field === 'notes') return decide(key, item, context);
    const missingField = fields.querySelector<HTMLIonInputElement>(
      `ion-input[data-field="${field}"]`,
    );
    return missingField?.setFocus();
  }

  return {
    isBusy: deciding.isBusy,
    decide(key: DecisionKey) {
      const item = currentItem();
      return deciding.run(
        (context) => item.whileDeciding(() => decide(key, item, context)),
        (error, context) => showNumberedWarning(utility, error, 13, '', context),
      );
    },
  };
}

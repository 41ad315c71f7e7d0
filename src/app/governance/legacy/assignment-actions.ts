/*
 * Builds the buttons for one row and carries out what they start. `of` picks the buttons from the
 * kind of row; marks change the list directly, while decisions, whether main or from an action
 * sheet, all pass through `presentActionPrompt`. That method confirms, sends, and then removes the
 * row if the decision is final. The list passed to the constructor supplies the filter and
 * receives the row changes. Instances must be created where `inject` works, such as in a field of
 * a page.
 */
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import type { DecisionKey } from '../../core/api/approver/request-decisions';
import {
  isWorkItem,
  type AgData,
  type FulfilmentRequest,
} from '../../core/api/approver/request-record';
import { logoutSignal } from '../../core/events/logout-signal';
import { createPageCheck } from '../../core/events/page-check';
import { createActionContext } from '../../core/events/action-context';
import { DialogService } from '../../core/feedback/dialog.service';
import { showError } from '../../core/feedback/show-error';
import { UtilityService } from '../../core/feedback/utility.service';
import { parseOutcome, serverText } from '../../core/http/outcome';
import { AuthService } from '../../core/session/auth.service';
import type { RowAction } from '../../shared/list/row-actions.component';
import {
  actionLabels,
  adminDecisions,
  isFinal,
} from '../../shared/requests/deciding/action-labels';
import { ConfirmActionService } from '../../shared/requests/deciding/confirm-action.service';
import {
  acceptedAlert,
  createDecisionRefusedDialog,
} from '../../shared/requests/deciding/decision-end';
import { itemSubject, nameOfSubject } from '../../shared/requests/deciding/decision-subject';
import { createItemMarkToggle, marksOf, type Mark } from '../../shared/requests/lists/marks';
import { markActions, requestAction } from '../../shared/requests/lists/request-actions';
import type { WorkList } from '../../shared/requests/lists/work-list';
import { hasNoTask } from '../../shared/requests/rows/request-kinds';
import {
  campaignDecisionLabel,
  mainDecisionsOf,
  createMoreDecisions,
  reviewedAccessLoader,
} from './campaign-decisions';
import { isAssignment } from './legacy-assignment';

/** Actions for the rows of the legacy assignment list, such as approving or flagging. */
export class AssignmentActions {
  private readonly approverService = inject(ApproverService);
  private readonly auth = inject(AuthService);
  private readonly confirmation = inject(ConfirmActionService);
  private readonly dialogs = inject(DialogService);
  private readonly showRefusal = createDecisionRefusedDialog();
  private readonly utility = inject(UtilityService);
  private readonly router = inject(Router);
  private readonly untilLogout = logoutSignal();
  private readonly loadReviewedAccess = reviewedAccessLoader();
  private readonly moreDecisionsFor = createMoreDecisions();
  /**
   * The list is read inside a function because this initialiser runs before the constructor body
   * has assigned `assignments`. It also means that each call sees the current admin mode.
   */
  private readonly updateMark = createItemMarkToggle(() => this.assignments.filter().isAdminMode);
  private readonly assignments: WorkList;

  constructor(assignments: WorkList) {
    this.assignments = assignments;
  }

  /**
   * Returns the buttons in display order: approval, denial, marks, "More". A row without a task
   * gets none, and a work item stops after the two decisions. "More" is added for reviews, and for
   * other requests in admin mode.
   */
  of(row: FulfilmentRequest): RowAction[] {
    if (hasNoTask(row)) return [];
    const isReview = isAssignment(row);
    const { approve, deny } = mainDecisionsOf(row);
    const decision = (kind: 'for' | 'against', key: DecisionKey) =>
      requestAction(kind, actionLabels[key], () => this.presentActionPrompt(row, key), true);
    const decisions = [decision('for', approve), decision('against', deny)];
    if (isWorkItem(row)) return decisions;
    // `isReview` also narrows the type of `row`, which is why `row.agData` can be passed on
    // without a check.
    const more = requestAction('more', 'More', () =>
      isReview ? this.openCampaignActions(row, row.agData) : this.openAdminActions(row),
    );
    return [
      ...decisions,
      ...markActions(marksOf(row), (mark) => this.toggleMark(row, mark)),
      ...(isReview || this.assignments.filter().isAdminMode ? [more] : []),
    ];
  }

  private toggleMark(row: FulfilmentRequest, mark: Mark) {
    this.updateMark(row, mark, (change) => {
      // `row.isFlagged` is the state before the change, so true means that the flag is being taken
      // off. In a list filtered to flagged rows, such a row no longer belongs and is removed.
      // Setting a flag or changing the read mark just updates the row.
      const isFilteredOut =
        mark === 'flagged' && row.isFlagged && this.assignments.filter().onlyFlagged;
      if (isFilteredOut) this.assignments.list.remove(row);
      else this.assignments.list.update(row, change);
    });
  }

  private async openCampaignActions(row: FulfilmentRequest, agData: AgData) {
    // Created before the wait, so that it refers to the page on which the user tapped "More".
    const isStillOnPage = createPageCheck(this.router);
    const access = await this.loadReviewedAccess(agData.assignmentTaskId).catch(
      (error: unknown) => {
        showError(this.utility, error);
        // A marker of its own keeps a failed load apart from whatever the loader returns. The
        // error has been shown by then, and no action sheet follows.
        return 'unknown' as const;
      },
    );
    // The user may have gone to another page during the load, and the action sheet must not open
    // there.
    if (access === 'unknown' || !isStillOnPage()) return;
    const decisions = this.moreDecisionsFor(agData.isAuditorAssignment, access);
    const chosen = await this.dialogs.showActionSheet(row.name ?? '', decisions);
    if (chosen) await this.presentActionPrompt(row, chosen.key);
  }

  /**
   * Unlike a campaign's decisions, these are a fixed list, so nothing has to be loaded first.
   */
  private async openAdminActions(row: FulfilmentRequest) {
    const chosen = await this.dialogs.showActionSheet(row.name ?? '', adminDecisions);
    if (chosen) await this.presentActionPrompt(row, chosen.key);
  }

  /**
   * Asks for confirmation, sends the decision and handles the reply. Errors from sending are shown
   * here and not passed on, so callers can't tell from the promise whether the decision went
   * through.
   */
  private async presentActionPrompt(row: FulfilmentRequest, key: DecisionKey) {
    // Both this context and the logout signal are taken before the dialog opens, while the user is
    // still on the row's page. If the user logs out while the dialog is open, the signal is
    // aborted and the check below stops the decision from being sent.
    const context = createActionContext(this.router, nameOfSubject(itemSubject(row)));
    const logout = this.untilLogout();
    const confirmedRequest = await this.confirmation.ask(campaignDecisionLabel(row, key), row);
    if (!confirmedRequest || logout.aborted) return;
    try {
      // Sends the request that came back from the confirmation, not the original row. The row is
      // still used to tell whether this is an assignment and whether it is for an auditor.
      const reply = await firstValueFrom(
        this.approverService.performActionRequests(
          isAssignment(row),
          confirmedRequest,
          key,
          this.assignments.filter().isAdminMode,
          row.agData?.isAuditorAssignment,
          this.auth.getDecodedUserData()!,
        ),
      );
      const outcome = parseOutcome(reply);
      // A refusal arrives as a normal reply, not as an exception. Returning here skips `forget`
      // and the removal, so the row stays in the lists.
      if (outcome.kind === 'refused') return void this.showRefusal(outcome.text, context);
      this.confirmation.forget(row);
      // Decisions that aren't final leave the row in place. The second argument tells the service
      // whether the decision is queued, which is the case for the outcome "filed".
      if (isFinal(key)) this.approverService.removeFromLists([row], outcome.kind === 'filed');
      await this.utility.displayGenericAlert(acceptedAlert(actionLabels[key], itemSubject(row)));
    } catch (error) {
      showError(this.utility, error, serverText(error), context);
    }
  }
}

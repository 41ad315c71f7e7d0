/*
 * Builds the action buttons for a request's row and carries out what they trigger. Marks go
 * through `updateMark`, whose changes are then applied to the inbox's list. Decisions, including
 * those from the administrators' menu, all end in `decide`, which adds the dates saved on the
 * request's page and deletes them after a final decision. Instances must be created in an
 * injection context, because the fields call `inject`.
 */
import { inject } from '@angular/core';
import { ApproverService } from '../core/api/approver/approver.service';
import type { DecisionKey } from '../core/api/approver/request-decisions';
import type { ApproverRequest } from '../core/api/approver/request-record';
import { DialogService } from '../core/feedback/dialog.service';
import type { RowAction } from '../shared/list/row-actions.component';
import { adminDecisions, isFinal } from '../shared/requests/deciding/action-labels';
import { DecisionService } from '../shared/requests/deciding/decision.service';
import { createMarkToggle, type Mark } from '../shared/requests/lists/marks';
import { markActions, requestAction } from '../shared/requests/lists/request-actions';
import { requestTitle } from '../shared/requests/rows/request-kinds';
import { savedSchedules } from './schedule-drafts';
import type { InboxList } from './inbox-list';

/**
 * Provides the actions on a request's row: approve, deny, flag, mark as read, and more for
 * administrators.
 */
export class InboxActions {
  private readonly approverService = inject(ApproverService);
  private readonly savedSchedules = savedSchedules();
  private readonly decisions = inject(DecisionService);
  private readonly dialogs = inject(DialogService);
  /**
   * Field initializers run before the constructor body, so `inbox` isn't assigned yet. The arrow
   * function delays reading it and picks up the admin mode that applies at the time of the call.
   */
  private readonly updateMark = createMarkToggle(() => this.inbox.filter().isAdminMode);
  private readonly inbox: InboxList;

  constructor(inbox: InboxList) {
    this.inbox = inbox;
  }

  of(request: ApproverRequest): RowAction[] {
    // Undefined until the settings are available, in which case "More" is left out.
    const isAdmin = this.approverService.approverSettings()?.UserIsWorkflowAdmin;
    return [
      requestAction('for', 'Approve', () => this.decide(request, 'approve')),
      requestAction('against', 'Deny', () => this.decide(request, 'deny')),
      ...markActions(request, (mark) => this.toggleMark(request, mark)),
      ...(isAdmin ? [requestAction('more', 'More', () => this.adminMoreAction(request))] : []),
    ];
  }

  private toggleMark(request: ApproverRequest, mark: Mark) {
    this.updateMark(request, mark, (change) => {
      // The strict comparison matters: a change that doesn't contain `flagged` must not remove the
      // row. Only removing the flag while the list shows flagged requests does.
      const isFilteredOut = change.flagged === false && this.inbox.filter().onlyFlagged;
      if (isFilteredOut) this.inbox.list.remove(request, false);
      else this.inbox.list.update(request, change);
    });
  }

  private async adminMoreAction(request: ApproverRequest) {
    const chosen = await this.dialogs.showActionSheet(requestTitle(request), adminDecisions);
    // Closing the menu without a choice leaves the request undecided.
    if (chosen) await this.decide(request, chosen.key);
  }

  private async decide(request: ApproverRequest, key: DecisionKey) {
    const { isAdminMode } = this.inbox.filter();
    const isDecided = await this.decisions.decide(request, key, isAdminMode, {
      // Denying, or approving without saved dates, yields an empty object. If the saved dates are
      // no longer valid, `datesFor` returns an error message, which is passed on as a string
      // instead of dates.
      dates: () => (key === 'approve' && this.savedSchedules.datesFor(request, true)) || {},
      extraDetails: () => this.savedSchedules.textFor(request),
    });
    // The saved dates are kept if the decision wasn't carried out or isn't final, because the
    // approver may still need them.
    if (isDecided && isFinal(key)) this.savedSchedules.discard([request]);
  }
}

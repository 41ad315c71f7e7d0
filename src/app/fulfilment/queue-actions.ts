import { inject } from '@angular/core';
import { ApproverService } from '../core/api/approver/approver.service';
import type { DecisionKey } from '../core/api/approver/request-decisions';
import { isWorkItem, type FulfilmentRequest } from '../core/api/approver/request-record';
import { DialogService } from '../core/feedback/dialog.service';
import { RequestKind } from '../core/constants/request-types';
import type { RowAction } from '../shared/list/row-actions.component';
import { createMarkToggle, marksOf } from '../shared/requests/lists/marks';
import { markActions, requestAction } from '../shared/requests/lists/request-actions';
import type { WorkList } from '../shared/requests/lists/work-list';

/**
 * Converts a work item to the format in which the server accepts marks, such as "read".
 * `vondRequestType` is always `Grantor`, because the server accepts it for recipient items too.
 */
export function buildRequest(item: FulfilmentRequest) {
  return {
    id: item.requestId,
    type: item.type,
    itemType: item.itemType,
    privilegeId: item.routableItemID,
    vondRequestType: RequestKind.Grantor,
  };
}

/**
 * Provides the actions on a work item's row. Decisions open the item's page, because it contains
 * the data that they require.
 */
export class QueueActions {
  private readonly approverService = inject(ApproverService);
  private readonly dialogs = inject(DialogService);
  private readonly updateMark = createMarkToggle(() => this.queue.filter().isAdminMode);
  private readonly queue: WorkList;
  /** Opens the page of a work item, and the dialog for a decision. */
  private readonly openTileView: (item: FulfilmentRequest, key: DecisionKey) => unknown;

  constructor(queue: WorkList, openTileView: QueueActions['openTileView']) {
    this.queue = queue;
    this.openTileView = openTileView;
  }

  of(item: FulfilmentRequest): RowAction[] {
    const settings = this.approverService.approverSettings();
    const { isAdminMode } = this.queue.filter();
    const canReject =
      !!settings && this.approverService.grantorCanReject(item, isAdminMode, settings);
    const openPrompt = (key: DecisionKey) => () => this.presentActionPrompt(item, key);
    const isAssignment = item.vondRequestType === RequestKind.AgAssignment;
    return [
      ...(isAssignment ? [] : [requestAction('for', 'Done', openPrompt('done'), true)]),
      ...(canReject ? [requestAction('against', 'Reject', openPrompt('reject'), true)] : []),
      ...markActions(marksOf(item), (mark) =>
        mark === 'read' ? this.readUnread(item) : this.flagAction(item),
      ),
      ...(settings?.UserIsWorkflowAdmin
        ? [requestAction('more', 'More', () => this.adminMoreAction(item))]
        : []),
    ];
  }

  private readUnread(item: FulfilmentRequest) {
    this.updateMark({ ...buildRequest(item), ...marksOf(item) }, 'read', ({ read }) =>
      this.queue.list.update(item, { isRead: read }),
    );
  }

  private flagAction(item: FulfilmentRequest) {
    this.updateMark({ ...buildRequest(item), ...marksOf(item) }, 'flagged', ({ flagged }) => {
      if (!flagged && this.queue.filter().onlyFlagged) this.queue.list.remove(item);
      else this.queue.list.update(item, { isFlagged: flagged });
    });
  }

  private async adminMoreAction(item: FulfilmentRequest) {
    const remind = { text: 'Remind' };
    const chosen = await this.dialogs.showActionSheet(item.name ?? '', [remind], undefined, false);
    if (chosen) this.presentActionPrompt(item, 'remind');
  }

  /** Opens the page of the work item, which then opens the dialog for the decision. */
  private presentActionPrompt(item: FulfilmentRequest, key: DecisionKey) {
    if (isWorkItem(item)) this.openTileView(item, key);
  }
}

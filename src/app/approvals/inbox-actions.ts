import { inject } from '@angular/core';
import { addIcons } from 'ionicons';
import {
  checkmarkOutline,
  closeOutline,
  ellipsisHorizontal,
  flagSharp,
  mail,
  mailOpen,
} from 'ionicons/icons';
import { ApproverService } from '../core/api/approver/approver.service';
import type { DecisionKey } from '../core/api/approver/request-decisions';
import type { RequestMark } from '../core/api/approver/request-marks';
import type { ApproverRequest } from '../core/api/approver/request-record';
import { CacheBucket, CacheService } from '../core/cache/cache.service';
import { DialogService } from '../core/feedback/dialog.service';
import { outcomeOf } from '../core/http/outcome';
import type { RowAction } from '../shared/list/row-actions.component';
import { DecisionService } from '../shared/requests/decision.service';
import { requestTitle } from '../shared/requests/request-kinds';
import type { InboxList } from './inbox-list';

const adminDecisions: { text: string; key: DecisionKey }[] = [
  { text: 'Skip Approver', key: 'skip' },
  { text: 'Cancel Request', key: 'cancel' },
  { text: 'Remind', key: 'remind' },
  { text: 'Recover', key: 'recover' },
];

/** What can be done with a request on its row. */
export class InboxActions {
  private readonly approverService = inject(ApproverService);
  private readonly cacheStorage = inject(CacheService);
  private readonly decisions = inject(DecisionService);
  private readonly dialogs = inject(DialogService);
  private readonly inbox: InboxList;

  constructor(inbox: InboxList) {
    this.inbox = inbox;
    addIcons({ checkmarkOutline, closeOutline, ellipsisHorizontal, flagSharp, mail, mailOpen });
  }

  of(request: ApproverRequest): RowAction[] {
    const isAdmin = this.approverService.approverSettings()?.UserIsWorkflowAdmin;
    const { read, flagged } = request;
    const more: RowAction = {
      text: 'More',
      icon: 'ellipsis-horizontal',
      color: 'medium',
      side: 'end',
      run: () => this.adminMoreAction(request),
    };
    return [
      {
        text: 'Approve',
        icon: 'checkmark-outline',
        color: 'success',
        side: 'start',
        run: () => this.decide(request, 'approve'),
      },
      {
        text: 'Deny',
        icon: 'close-outline',
        color: 'danger',
        side: 'end',
        run: () => this.decide(request, 'deny'),
      },
      {
        text: read ? 'Unread' : 'Read',
        icon: read ? 'mail-open' : 'mail',
        color: 'medium',
        side: 'start',
        run: () => this.toggleRead(request),
      },
      {
        text: flagged ? 'Unflag' : 'Flag',
        icon: 'flag-sharp',
        color: flagged ? 'medium' : 'warning',
        side: 'end',
        run: () => this.toggleFlag(request),
      },
      ...(isAdmin ? [more] : []),
    ];
  }

  private toggleRead(request: ApproverRequest) {
    this.mark(request, request.read ? 'un-read' : 'read', () =>
      this.inbox.list.change(request, { read: !request.read }),
    );
  }

  private toggleFlag(request: ApproverRequest) {
    const { flagged } = request;
    this.mark(request, flagged ? 'un-flag' : 'flag', () => {
      if (flagged && this.inbox.filter().onlyFlagged) this.inbox.list.remove(request, false);
      else this.inbox.list.change(request, { flagged: !flagged });
    });
  }

  /** A mark that the server doesn't take changes nothing, and isn't worth a dialog. */
  private mark(request: ApproverRequest, status: RequestMark, onMarked: () => void) {
    this.approverService
      .changeRequestStatusV2(request, status, this.inbox.filter().isAdminMode)
      .subscribe({ next: onMarked, error: () => undefined });
  }

  private async adminMoreAction(request: ApproverRequest) {
    const chosen = await this.dialogs.choose(requestTitle(request), adminDecisions);
    if (chosen) await this.decide(request, chosen.key);
  }

  private async decide(request: ApproverRequest, key: DecisionKey) {
    const { isAdminMode } = this.inbox.filter();
    const reply = await this.decisions.decide(request, key, isAdminMode);
    if (!reply) return;
    this.cacheStorage.cleanBucket(CacheBucket.APPROVER_LISTS);
    if (outcomeOf(reply).kind === 'refused') return;
    // The other decisions leave the request with its approvers.
    const isFinal = ['approve', 'deny', 'cancel'].includes(key);
    this.inbox.settle(request, isFinal && !!reply.ticketId);
  }
}

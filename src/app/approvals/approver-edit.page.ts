import { Component, inject } from '@angular/core';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonItem } from '@ionic/angular/ion-item';
import { firstValueFrom } from 'rxjs';
import type { ApproverFilterMetadata } from '../core/api/approver/approver-filter';
import { ApproverService } from '../core/api/approver/approver.service';
import type { DecisionBody, DecisionKey } from '../core/api/approver/request-decisions';
import type { ApproverRequest } from '../core/api/approver/request-record';
import { DialogService } from '../core/feedback/dialog.service';
import { showError } from '../core/feedback/show-error';
import { UtilityService } from '../core/feedback/utility.service';
import { AuthService } from '../core/session/auth.service';
import { ListPageComponent } from '../shared/list/list-page.component';
import { ListPlaceholderDirective, ListRowDirective } from '../shared/list/list-slots.directive';
import { SelectionBarComponent } from '../shared/list/selection-bar.component';
import { actionLabels, adminDecisions, isFinal } from '../shared/requests/deciding/action-labels';
import { bulkDecision } from '../shared/requests/deciding/bulk-decision';
import { DecisionButtonsComponent } from '../shared/requests/deciding/decision-buttons.component';
import { subjectNames, requestSubject } from '../shared/requests/deciding/decision-subject';
import { DecisionService } from '../shared/requests/deciding/decision.service';
import { bulkResults } from '../shared/requests/deciding/row-results';
import { ApproverListItemComponent } from '../shared/requests/rows/approver-list-item.component';
import { savedSchedules } from './schedule-drafts';
import { InboxList } from './inbox-list';

/**
 * Lets the approver select several requests and make the same decision, with one comment, on all of
 * them.
 */
@Component({
  selector: 'app-approver-edit',
  imports: [
    ApproverListItemComponent,
    DecisionButtonsComponent,
    IonFooter,
    IonItem,
    ListPageComponent,
    ListPlaceholderDirective,
    ListRowDirective,
    SelectionBarComponent,
  ],
  templateUrl: './approver-edit.page.html',
})
export class ApproverEditPage {
  private readonly approverService = inject(ApproverService);
  private readonly auth = inject(AuthService);
  private readonly savedSchedules = savedSchedules();
  private readonly decisions = inject(DecisionService);
  private readonly dialogs = inject(DialogService);
  private readonly utility = inject(UtilityService);

  protected readonly inbox = new InboxList(true);
  protected readonly list = this.inbox.list;
  protected readonly bulkDecision = bulkDecision({
    list: this.list,
    subjectOf: requestSubject,
    removeFromLists: (requests, isQueued) => {
      this.approverService.removeFromLists(requests, isQueued);
      this.savedSchedules.discard(requests);
    },
    backTo: '/approver/requests',
  });
  /**
   * Filter of the request list. It's stored here too, because a reload resets the shared filter.
   * Without the filter, "Select All" could include requests that the approver hasn't seen.
   *
   * The filter also contains the administrator mode. Without this mode, an administrator's
   * decisions would be sent as those of an ordinary approver.
   */
  private readonly filter = this.bulkDecision.draft.field(
    'filter',
    (): Partial<ApproverFilterMetadata> => ({}),
  );

  ionViewWillEnter() {
    if (this.approverService.approverListData && this.approverService.approverSettings()) {
      this.inbox.resume();
    } else {
      // Load the settings too, because they define which decisions require a comment.
      this.approverService
        .renewSettings()
        .subscribe({ error: (error) => showError(this.utility, error) });
      this.inbox.load(this.filter());
    }
    this.filter.set({ ...this.inbox.filter() });
  }

  protected async presentActionSheet() {
    const chosen = await this.dialogs.showActionSheet(
      `${this.bulkDecision.count()} Selected`,
      adminDecisions,
    );
    if (chosen) await this.decide(chosen.key, chosen.text);
  }

  protected decide(key: DecisionKey, label: string = actionLabels[key]) {
    const rows = this.bulkDecision.selected();
    return this.bulkDecision.decide({
      rows,
      label,
      staysInLists: !isFinal(key),
      ask: async () =>
        key === 'approve' && (await this.warnAboutSelectedDates(rows))
          ? undefined
          : this.decisions.askForMany(key, rows),
      send: async (decision: DecisionBody) => {
        const ids = rows.map(({ id }) => id);
        const reply = await firstValueFrom(
          this.approverService.performMultipleActionRequests(
            ids,
            key,
            decision.comment,
            this.inbox.filter().isAdminMode,
            decision.evidences ?? [],
            false,
            undefined,
            !!decision.isSensitive,
            decision.reAssignToUserAndDomain,
            this.auth.getDecodedUserData()!,
          ),
        );
        this.approverService.grantorAgListData = undefined;
        return bulkResults(reply, ids);
      },
    });
  }

  /**
   * Warns the approver if they have selected dates for some of these requests. Bulk decisions don't
   * include dates, so the approved requests would take effect immediately.
   *
   * Returns whether a warning was displayed.
   */
  private async warnAboutSelectedDates(rows: readonly ApproverRequest[]) {
    const requestsWithDates = rows.filter((row) => this.savedSchedules.datesFor(row, false));
    if (!requestsWithDates.length) return false;
    const message = [
      'Nothing was approved. To keep the dates you chose, approve these requests one at a time:',
      ...subjectNames(requestsWithDates.map(requestSubject)),
    ].join('\n');
    await this.utility.ask({ type: 'warning', message });
    return true;
  }
}

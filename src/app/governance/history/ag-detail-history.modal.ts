import { Component, inject, input } from '@angular/core';
import { map } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import { pageResource } from '../../core/http/page-resource';
import { AuthService } from '../../core/session/auth.service';
import { HistoryComponent } from './history.component';
import { taskCampaigns, taskRecords } from './past-decision';

/**
 * Shows the past decisions on an assignment of the main server. For assignments of the
 * access-governance server, see `AttestationHistoryPage`.
 */
@Component({
  selector: 'app-ag-detail-history',
  imports: [HistoryComponent],
  template: `
    <app-history exportLabel="Generate report" [history]="projectHistory" [hasExport]="true" />
  `,
})
export class AgDetailHistory {
  private readonly approverService = inject(ApproverService);
  private readonly baseUrl = inject(AuthService).baseUrl;

  readonly assignmentTaskId = input.required<number>();

  protected readonly projectHistory = pageResource({
    params: this.assignmentTaskId,
    load: (id) =>
      this.approverService.getCCRequestHistory(id).pipe(
        // The server returns null if there is no history.
        map((history) => history ?? []),
        map((history) => ({
          campaigns: taskCampaigns(history, this.baseUrl),
          records: taskRecords(history),
        })),
      ),
  });
}

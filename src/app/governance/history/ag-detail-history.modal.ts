import { Component, computed, inject, input } from '@angular/core';
import { map } from 'rxjs';
import { ApproverService } from '../../core/api/approver/approver.service';
import { pageResource } from '../../core/http/page-resource';
import { AuthService } from '../../core/session/auth.service';
import { HistoryComponent } from './history.component';
import { requireHistory, taskCampaigns, taskRecords } from './past-decision';

/**
 * Shows the past decisions on an assignment of the main server. For assignments of the
 * access-governance server, see `AttestationHistoryPage`.
 */
@Component({
  selector: 'app-ag-detail-history',
  imports: [HistoryComponent],
  template: `
    <app-history
      exportLabel="Generate report"
      [history]="projectHistory"
      [campaigns]="campaigns()"
      [records]="records()"
      [hasExport]="true"
    />
  `,
})
export class AgDetailHistory {
  private readonly approverService = inject(ApproverService);
  private readonly baseUrl = inject(AuthService).baseUrl;

  readonly assignmentTaskId = input.required<number>();

  protected readonly projectHistory = pageResource({
    params: this.assignmentTaskId,
    // The server returns null if there is no history.
    load: (id) =>
      this.approverService
        .getCCRequestHistory(id)
        .pipe(map((history) => requireHistory(history ?? []))),
  });
  protected readonly campaigns = computed(() =>
    taskCampaigns(this.projectHistory.value() ?? [], this.baseUrl),
  );
  protected readonly records = computed(() => taskRecords(this.projectHistory.value() ?? []));
}

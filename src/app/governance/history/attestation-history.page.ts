/*
 * Loads the history for the given assignment ID and reshapes the reply into the two forms that
 * `HistoryComponent` needs: campaigns for display and PDF, and a flat list of records for the
 * workbook.
 */
import { Component, inject, input } from '@angular/core';
import { map } from 'rxjs';
import { AccessGovernanceService } from '../../core/api/governance/access-governance.service';
import { pageResource } from '../../core/http/page-resource';
import { HistoryComponent } from './history.component';
import { attestationCampaigns } from './past-decision';

/**
 * Shows the past decisions on an assignment of the access-governance server. For assignments of the
 * main server, see `AgDetailHistory`.
 */
@Component({
  selector: 'app-attestation-history',
  imports: [HistoryComponent],
  template: `
    <app-history
      exportLabel="Export"
      [history]="attestationHistory"
      [hasExport]="!!attestationHistory.value()?.campaigns.length"
    />
  `,
})
export class AttestationHistoryPage {
  private readonly governance = inject(AccessGovernanceService);

  readonly assignmentId = input.required<number>();

  /**
   * An entry with both decisions gives one campaign but two records. Missing decisions are
   * filtered out, so `records` can be empty while `campaigns` isn't.
   */
  protected readonly attestationHistory = pageResource({
    params: this.assignmentId,
    load: (id) =>
      this.governance.getAttestationHistory(id).pipe(
        map((history) => ({
          campaigns: attestationCampaigns(history),
          records: history.flatMap(({ auditDecision, reviewerDecision }) =>
            [auditDecision, reviewerDecision].filter((decision) => !!decision),
          ),
        })),
      ),
  });
}

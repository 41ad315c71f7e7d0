import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { map, tap } from 'rxjs';
import { ApproverService } from '../../../core/api/approver/approver.service';
import type { ProvisioningSystemRow } from '../../../core/api/approver/request-details';
import { pageResource } from '../../../core/http/page-resource';
import { FailedSectionComponent } from './failed-section.component';
import { FactsComponent, hasValue, type Fact } from './facts.component';
import { FoldingBlockComponent } from './folding-block.component';

/**
 * Section with the accounts that a user gets with a privilege or role. If collapsed, the section
 * shows only the first account.
 */
@Component({
  selector: 'app-request-privilege-data',
  imports: [FactsComponent, FailedSectionComponent, FoldingBlockComponent],
  template: `
    <app-failed-section heading="Provision Systems:" [failure]="privilegeData.failure()" />
    @if (rows().length) {
      <app-folding-block heading="Provision Systems:" [(isExpanded)]="privilegeDataExpanded">
        <ol class="route divided">
          @for (row of shown(); track row.number) {
            <li>
              <span class="order muted">{{ row.number }}.</span>
              <dl [appFacts]="row.facts"></dl>
            </li>
          }
        </ol>
      </app-folding-block>
    }
  `,
})
export class RequestPrivilegeDataComponent {
  private readonly approverService = inject(ApproverService);

  readonly request = input.required<{ id: number }>();
  readonly privilegeDataChange = output<ProvisioningSystemRow[]>();

  protected readonly privilegeData = pageResource({
    params: () => this.request().id,
    load: (id) =>
      this.approverService.getRoleSummary(id).pipe(
        map((rows) => rows.map(withoutNoManager)),
        tap((rows) => this.privilegeDataChange.emit(rows)),
      ),
    hidesErrorDialog: true,
  });
  readonly isLoading = this.privilegeData.isLoading;
  protected readonly privilegeDataExpanded = linkedSignal({
    source: this.privilegeData.value,
    computation: () => false,
  });
  /** Rows with their numbers. Empty rows are omitted, and their numbers are skipped. */
  protected readonly rows = computed(() =>
    (this.privilegeData.value() ?? [])
      .map((row, index) => ({ facts: factsOf(row), number: index + 1 }))
      .filter(({ facts }) => facts.some(hasValue)),
  );
  protected readonly shown = computed(() =>
    this.rows().slice(0, this.privilegeDataExpanded() ? undefined : 1),
  );
}

/** Replaces the manager "N/A" with an empty text, so that the line isn't displayed. */
function withoutNoManager(row: ProvisioningSystemRow): ProvisioningSystemRow {
  return { ...row, manager: row.manager === 'N/A' ? '' : row.manager };
}

function factsOf({ agentName, userName, manager }: ProvisioningSystemRow): Fact[] {
  return [
    ['System:', agentName],
    ['UserID:', userName],
    ['Manager:', manager],
  ];
}
